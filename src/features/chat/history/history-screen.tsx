import { router, useLocalSearchParams } from 'expo-router';
import { useDeferredValue, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ChatMessageDto } from '@/contracts/messages';
import { closeToConversation } from '@/core/links/navigation';
import { useCardSummaries } from '@/features/cards/card-summaries.data';
import { requestLocate } from '@/features/messages/locate.data';
import { t } from '@/i18n/locale';
import { KeyboardAvoidingView } from '@/platform/keyboard';
import { Screen, SearchField, space } from '@/ui';
import { TabsBar } from '@/ui/form';
import { DayChip } from './day-chip';
import { DAY_PAGE_SIZE, useDayMessages } from './day-messages.data';
import { HISTORY_CAP, useHistoryBuffer, useShownText } from './history.data';
import { HistoryResults, type HistorySource } from './history-results';
import { HISTORY_TABS, searchMessages } from './history-search';
import type { HistoryTab } from './hits';

const textOf = (param: unknown): string => (typeof param === 'string' ? param : '');

export function History() {
  const { id, q, m } = useLocalSearchParams<{ id: string; q?: string; m?: string }>();
  return <HistoryScreen key={id} conversationId={id} initialQuery={textOf(q)} foundId={textOf(m)} />;
}

type HistoryScreenProps = {
  conversationId: string;
  initialQuery: string;
  /** The newest message that the site has found for that; it may be older than all that is searched here. */
  foundId: string;
};

/** Searches what was said in a conversation, or shows one day of it. */
function HistoryScreen({ conversationId, initialQuery, foundId }: HistoryScreenProps) {
  const [query, setQuery] = useState(initialQuery);
  const [tab, setTab] = useState<HistoryTab>('all');
  const [day, setDay] = useState<string | null>(null);
  // Drawing the hits must not hold up the typing.
  const searched = useDeferredValue(query);
  const recent = useRecentMessages(conversationId, searched);
  const ofDay = useMessagesOfDay(conversationId, day);
  const displayText = useShownText();

  const source = day === null ? recent : ofDay;
  const summaries = useCardSummaries(source.messages);
  const options = { displayText, summaryOf: ({ id }: ChatMessageDto) => summaries.get(id) };
  const messages = day === null ? [...source.messages].reverse() : source.messages;
  const hits = searchMessages(messages, searched, tab, options);

  const open = (messageId: string) => {
    if (requestLocate(conversationId, messageId)) router.back();
    else closeToConversation(conversationId, { messageId });
  };
  const isAsFound = foundId !== '' && searched === initialQuery && day === null;

  return (
    <Screen edges={[]}>
      <KeyboardAvoidingView behavior="padding" style={styles.fill}>
        <View style={styles.top}>
          <View style={styles.fill}>
            <SearchField value={query} onChangeText={setQuery} placeholder={t('搜索消息、卡片、附件、图片')} />
          </View>
          <DayChip day={day} onChange={setDay} />
        </View>
        <TabsBar
          spread
          options={HISTORY_TABS.map(({ value, label }) => ({ value, label: t(label) }))}
          value={tab}
          onChange={setTab}
        />
        <HistoryResults
          key={`${tab} ${day}`}
          conversationId={conversationId}
          query={searched}
          hits={hits}
          source={source}
          onOpen={({ message }) => open(message.id)}
          onOpenOlder={isAsFound ? () => open(foundId) : undefined}
        />
      </KeyboardAvoidingView>
    </Screen>
  );
}

function useRecentMessages(conversationId: string, query: string): HistorySource {
  const { capped, ...buffer } = useHistoryBuffer(conversationId);
  return {
    ...buffer,
    notice: capped ? t('仅搜索最近 {n} 条消息', { n: HISTORY_CAP }) : null,
    nothing: query.trim() ? t('没有找到相关内容') : t('暂无历史消息'),
  };
}

function useMessagesOfDay(conversationId: string, day: string | null): HistorySource {
  const { data, isPending, error, refetch } = useDayMessages(conversationId, day);
  return {
    messages: data?.messages ?? [],
    loading: isPending,
    error: data ? null : error,
    retry: () => void refetch(),
    notice: data?.hasMore ? t('当天消息较多，仅显示前 {n} 条', { n: DAY_PAGE_SIZE }) : null,
    nothing: data?.messages.length ? t('没有找到相关内容') : t('这一天没有消息'),
  };
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  top: { flexDirection: 'row', gap: space.m, paddingHorizontal: space.gutter, paddingTop: space.m },
});
