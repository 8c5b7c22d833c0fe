import { useQueries } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { WordsToTake } from '@/core/form/words-to-take';
import { isMissing } from '@/core/http/failures';
import { useInFront } from '@/core/links/in-front';
import { useDrafts } from '@/features/composer/drafts.data';
import { conversationQuery, useConversations } from '@/features/conversations/conversations.data';
import { ConversationListScreen } from '@/features/conversations/list/conversation-list-screen';
import { NEW_WORK_DRAFT_ID } from '@/features/conversations/titles';
import { space } from '@/ui';

/** The chats tab, with what was being written in chats that it doesn't list any more. */
export const ChatsScreen = () => <ConversationListScreen above={<LostDrafts />} />;

/** Looks whenever somebody comes back to the list, and not at each letter that they write above it. */
const LostDrafts = () => useInFront() && <LostDraft />;

/** The draft of a conversation that somebody was taken out of while they were elsewhere, one after the other. */
function LostDraft() {
  const { data: list } = useConversations();
  const { drafts, clear } = useDrafts();
  const listed = new Set([NEW_WORK_DRAFT_ID, ...(list ?? []).map(({ id }) => id)]);
  const unlisted = Object.keys(drafts).filter((id) => list && !listed.has(id) && drafts[id]?.text.trim());
  // Those of spaces, and earlier work, aren't listed either: the site tells.
  const reads = useQueries({
    queries: unlisted.map((id) => ({ ...conversationQuery(id), staleTime: 0, retryOnMount: false })),
  });
  const lost = unlisted.find((_, index) => isMissing(reads[index]?.error));
  if (!lost) return null;
  return (
    <View style={styles.frame}>
      <WordsToTake text={drafts[lost]?.text ?? ''} onDrop={() => clear(lost)} />
    </View>
  );
}

const styles = StyleSheet.create({ frame: { paddingHorizontal: space.gutter, paddingVertical: space.m } });
