import { useQueries } from '@tanstack/react-query';
import { request } from '@/core/http/client';
import { ifThere } from '@/core/http/failures';
import { useKeptFresh } from '@/core/query/kept-fresh';
import { wordsIn } from '@/features/composer/composer-rules';
import { useDrafts } from '@/features/composer/drafts.data';
import { conversationPath, useConversations } from '@/features/conversations/conversations.data';
import { NEW_WORK_DRAFT_ID } from '@/features/conversations/titles';
import { NEWS_PACE, newsOf } from '@/features/work/object-news';

const reachKey = ['chat', 'reach'];

const reachQuery = (id: string) => ({
  queryKey: [...reachKey, id],
  queryFn: async () => (await ifThere(request('GET', conversationPath(id)))) !== null,
  staleTime: 0,
  meta: { persist: false },
});

/** The conversations in which somebody was writing, and that are out of their reach by now. */
export function useLostDrafts(): string[] {
  const { data: list } = useConversations();
  const { drafts } = useDrafts();
  const listed = new Set([NEW_WORK_DRAFT_ID, ...(list ?? []).map(({ id }) => id)]);
  const unlisted = Object.keys(drafts).filter((id) => list && !listed.has(id) && wordsIn(drafts[id]!));
  // Those of spaces, and earlier work, aren't listed either: the site tells.
  const reads = useQueries({ queries: unlisted.map(reachQuery) });
  useKeptFresh(reachKey, newsOf(['project']), NEWS_PACE);
  return unlisted.filter((_, index) => reads[index]?.data === false);
}
