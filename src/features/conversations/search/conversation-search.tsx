import { router } from 'expo-router';
import { openConversation } from '@/core/links/navigation';
import { useSession } from '@/core/session/session';
import { assistantDisplayName } from '@/features/messages/assistant-name';
import { t } from '@/i18n/locale';
import { useAllConversationsIfKnown, useConversations } from '../conversations.data';
import { earlierIn } from '../list/list-sections';
import { displayTitle } from '../titles';
import { useConversationSearch } from './search.data';
import { type MessageHit, SearchResults } from './search-results';
import { buildSearchSections, searchNamesOf } from './search-rules';

/** What is found for a text: names that the device knows at once, the rest as soon as the site answers. */
export function ConversationSearch({ text }: { text: string }) {
  const { data: session } = useSession();
  const { data: list = [] } = useConversations();
  const { data: wider } = useAllConversationsIfKnown();
  const { query, server, loading, failed } = useConversationSearch(text);

  const assistantTitle = assistantDisplayName(session);
  const assistantNames = [t('我的助理'), assistantTitle, session?.assistantName ?? ''];
  const sections = buildSearchSections({
    query,
    listed: [...list, ...earlierIn(wider, list)],
    server,
    namesOf: (hit) => searchNamesOf(hit, { assistantNames, displayTitle }),
  });

  const openMessages = ({ id, messageId, hitCount }: MessageHit) => {
    openConversation(id, { messageId });
    // The history searches only the newest messages, and leads to this one when it stands before them.
    if (hitCount > 1) router.push({ pathname: '/chat/[id]/history', params: { id, q: query, m: messageId } });
  };

  return (
    <SearchResults
      query={query}
      sections={sections}
      loading={loading}
      failed={failed}
      assistantTitle={assistantTitle}
      onOpen={(id) => openConversation(id)}
      onOpenMessages={openMessages}
    />
  );
}
