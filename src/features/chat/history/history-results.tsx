import { ActivityIndicator, FlatList, StyleSheet, View } from 'react-native';
import type { ChatMessageDto } from '@/contracts/messages';
import type { EmployeeSession } from '@/contracts/session';
import { errorMessage } from '@/core/http/client';
import { useHitsAloud } from '@/core/query/hits-aloud';
import { LoadState } from '@/core/query/load-state';
import { useSession } from '@/core/session/session';
import { useConversations } from '@/features/conversations/conversations.data';
import { assistantDisplayName } from '@/features/messages/assistant-name';
import { isMine } from '@/features/messages/message-model';
import { t } from '@/i18n/locale';
import { keepsWriting } from '@/platform/text-field';
import { Button, color, space, Text, useBottomGap, useFromTop } from '@/ui';
import { type ConversationType, labelIn } from '../message/body-rules';
import { HitRow } from './hit-row';
import type { HistoryHit } from './hits';

/** Where the hits come from. */
export type HistorySource = {
  messages: ChatMessageDto[];
  /** More of them are on their way. */
  loading: boolean;
  error: unknown;
  retry: () => void;
  /** Tells that there are more than those. */
  notice: string | null;
  /** Stands in place of hits when there are none. */
  nothing: string;
};

/** Around the one in view. Every letter typed draws them all again, and each row of a photo loads that. */
const SCREENS_DRAWN = 3;

type HistoryResultsProps = {
  conversationId: string;
  query: string;
  hits: HistoryHit[];
  source: HistorySource;
  onOpen: (hit: HistoryHit) => void;
  /** Leads to a hit that is older than the messages given, where one is known. */
  onOpenOlder?: () => void;
};

export function HistoryResults(props: HistoryResultsProps) {
  const { conversationId, query, hits, source, onOpen, onOpenOlder } = props;
  const list = useFromTop(query);
  // Further back there may be more.
  const isKnown = hits.length > 0 || !(source.loading || source.error || onOpenOlder);
  useHitsAloud(query, isKnown ? hits.length : null);
  const { data: session } = useSession();
  const type = useConversations().data?.find(({ id }) => id === conversationId)?.type ?? 'group';
  const bottom = useBottomGap();
  if (!hits.length && (source.error || source.loading))
    return <LoadState query={{ error: source.error, refetch: source.retry }} />;
  return (
    <FlatList
      ref={list}
      data={hits}
      keyExtractor={(hit) => ('file' in hit ? `${hit.message.id} ${hit.file.fileRecordId}` : hit.message.id)}
      renderItem={({ item }) => <HitRow hit={item} name={senderNameOf(item.message, type, session)} onPress={onOpen} />}
      ListHeaderComponent={source.notice ? <Line text={source.notice} /> : null}
      ListEmptyComponent={
        <View style={styles.nothing}>
          {onOpenOlder ? (
            <Button compact variant="secondary" label={t('查看更早的相关消息')} onPress={onOpenOlder} />
          ) : (
            <Line text={source.nothing} />
          )}
        </View>
      }
      ListFooterComponent={hits.length ? <Rest source={source} /> : null}
      windowSize={SCREENS_DRAWN}
      {...keepsWriting}
      contentContainerStyle={{ paddingBottom: bottom }}
    />
  );
}

/** What becomes of the older messages, which may hold more hits. */
function Rest({ source }: { source: HistorySource }) {
  if (source.loading) return <ActivityIndicator size="small" color={color.textTertiary} style={styles.rest} />;
  if (!source.error) return null;
  return (
    <View style={styles.rest}>
      <Text variant="value" tone="tertiary">
        {errorMessage(source.error, t('加载失败，请稍后重试'))}
      </Text>
      <Button compact variant="text" label={t('重试')} onPress={source.retry} />
    </View>
  );
}

function Line({ text }: { text: string }) {
  return (
    <Text variant="value" tone="tertiary" style={styles.text}>
      {text}
    </Text>
  );
}

/** Messages in a chat with an assistant need no names, as they are the reader's or the assistant's. */
function senderNameOf(
  message: ChatMessageDto,
  type: ConversationType,
  session: EmployeeSession | null | undefined,
): string {
  if (message.senderName) return labelIn(type, message);
  if (message.senderType !== 'user') return assistantDisplayName(session);
  return isMine(message, session?.employeeId) ? (session?.name ?? t('我')) : t('成员');
}

const styles = StyleSheet.create({
  text: { textAlign: 'center', padding: space.l },
  nothing: { alignItems: 'center', paddingTop: space.xxl },
  rest: { alignItems: 'center', paddingVertical: space.l },
});
