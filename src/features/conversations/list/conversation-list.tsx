import { router } from 'expo-router';
import { memo } from 'react';
import { SectionList, StyleSheet, useWindowDimensions, View } from 'react-native';
import type { ConversationDto } from '@/contracts/conversations';
import { PillRoom } from '@/core/busy/pill-room';
import { useOnScreen } from '@/core/links/in-front';
import { openConversation } from '@/core/links/navigation';
import { LoadState } from '@/core/query/load-state';
import { useSession } from '@/core/session/session';
import { useSocketStatus } from '@/core/socket/socket-hooks';
import { useInactiveEmployees } from '@/features/people/person-status.data';
import { usePresence } from '@/features/people/presence.data';
import { pendingConversationIds, usePendingItems } from '@/features/work/pending/pending.data';
import { t } from '@/i18n/locale';
import { keepsWriting } from '@/platform/text-field';
import { Empty, SortedRow, SortsItself, space, usePullToRefresh } from '@/ui';
import { useConversations } from '../conversations.data';
import { useUnsentIn } from '../sending/unsent-in.data';
import { conversationTitle } from '../titles';
import { useWithResults } from '../unread.data';
import { useBulkDelete } from './bulk-delete.data';
import { ConversationRow, type ConversationRowProps, SelectionRow } from './conversation-row';
import { EarlierWork } from './earlier-work';
import { useEarlierWork } from './earlier-work.data';
import { useFolds } from './folds.data';
import { deleteBlockedReason, type ListSection, rowActions, swipeActions } from './list-rules';
import { chatSections } from './list-sections';
import { useNextUnread } from './next-unread.data';
import { useWithOwnLatest } from './own-latest.data';
import { type RowEvents, RowOverlays, useRowEvents } from './row-events';
import { ROW_HEIGHT } from './row-menu-layout';
import { SectionHeader } from './section-header';

type ConversationListProps = {
  /** Whether work conversations are being chosen for deletion. */
  managing: boolean;
  onManage: (managing: boolean) => void;
};

const NONE: ConversationDto[] = [];

export function ConversationList({ managing, onManage }: ConversationListProps) {
  // Under another screen a list of hundreds of rows is not drawn with every message.
  const told = useOnScreen();
  const query = useConversations({ told });
  const { data, refetch } = query;
  const list = useWithResults(useWithOwnLatest(data ?? NONE, { told }), { told });
  const { data: pendingItems, refetch: refetchPending } = usePendingItems();
  const earlier = useEarlierWork(list);
  const { collapsed, ...folds } = useFolds();
  const { closeRow, ...rows } = useRowEvents();
  const { height } = useWindowDimensions();

  const pendingIds = pendingConversationIds(pendingItems);
  const { sections, work } = chatSections({ list, earlierWork: earlier.rows, pendingIds, collapsed });
  // The strip that tells of a failing line pushes the rows down, too.
  const above = useSocketStatus() === 'failed' ? ['strip'] : [];
  const order = [...above, ...sections.flatMap(({ key, data: rows }) => [key, ...rows.map(({ id }) => id)])];
  const manage = useBulkDelete({ work, active: managing, onActive: onManage, onStart: closeRow });
  const online = usePresence(list.map(counterpartOf));
  const inactive = useInactiveEmployees();
  const unsentIn = useUnsentIn();
  const { data: session } = useSession();

  const factsOf = (conversation: ConversationDto) => ({
    conversation,
    title: conversationTitle(conversation, session),
    status: inactive.get(counterpartOf(conversation) ?? '') ?? null,
    pending: pendingIds.has(conversation.id),
    unsent: unsentIn.includes(conversation.id),
  });
  const isOnline = (conversation: ConversationDto) => {
    const counterpart = counterpartOf(conversation);
    return counterpart === undefined ? undefined : online?.has(counterpart);
  };
  const toggle = (key: ListSection) => {
    if (key === 'work' && !collapsed.work) {
      earlier.hide();
      manage.end();
    }
    folds.toggle(key);
  };
  const toNextUnread = useNextUnread(sections, folds.open);
  const refreshControl = usePullToRefresh(() => Promise.all([refetch(), refetchPending(), earlier.refresh()]));

  if (!data) return <LoadState query={query} />;
  return (
    <SortsItself order={order} wanted={collapsed}>
      <SectionList
        {...toNextUnread}
        sections={sections}
        keyExtractor={({ id }) => id}
        renderItem={({ item, section }) => (
          <SortedRow id={item.id}>
            {managing && section.key === 'work' ? (
              <SelectionRow
                {...factsOf(item)}
                checked={manage.chosen.has(item.id)}
                disabledReason={deleteBlockedReason(item)}
                onToggle={manage.toggle}
              />
            ) : (
              <ListRow {...factsOf(item)} online={isOnline(item)} events={rows.events} />
            )}
          </SortedRow>
        )}
        renderSectionHeader={({ section }) => (
          <SectionHeader
            section={section}
            onToggle={toggle}
            manage={section.key === 'work' && !section.collapsed ? manage : undefined}
          />
        )}
        renderSectionFooter={({ section }) =>
          section.key === 'work' && !section.collapsed ? (
            <EarlierWork state={earlier.state} onShow={earlier.show} onRetry={earlier.retry} />
          ) : null
        }
        ListFooterComponent={
          <View style={styles.foot}>
            {list.every(({ type }) => type === 'assistant') && (
              <Empty
                title={t('找同事聊聊，或把工作交给数字员工')}
                action={{ label: t('新建对话'), onPress: () => router.push('/chat/new') }}
              />
            )}
            <PillRoom />
          </View>
        }
        stickySectionHeadersEnabled={false}
        // As many as fill the screen, for which the first draw waits. The ends of sections count, too.
        initialNumToRender={Math.ceil(height / ROW_HEIGHT) + 1}
        // Counted in screens: more rows would be drawn just when somebody wants to press one, and with every change.
        windowSize={5}
        {...keepsWriting}
        // The browser doesn't tell when a drag begins.
        onScroll={closeRow}
        refreshControl={refreshControl}
      />
      <RowOverlays {...rows} pendingIds={pendingIds} />
    </SortsItself>
  );
}

const counterpartOf = ({ type, counterpart }: ConversationDto) => (type === 'direct' ? counterpart?.id : undefined);

const open = ({ id }: ConversationDto) => openConversation(id);

type ListRowProps = Omit<ConversationRowProps, 'onOpen' | 'onMenu' | 'swipe'> & { events: RowEvents };

/** Every change of the list asks for all its rows; the unchanged ones stay as they are drawn. */
const ListRow = memo(function ListRow({ events, ...row }: ListRowProps) {
  const { onMenu, onAction, onWillOpen } = events;
  return (
    <ConversationRow
      {...row}
      onOpen={open}
      onMenu={rowActions(row.conversation).length ? onMenu : undefined}
      swipe={{ actions: swipeActions(row.conversation), onAction, onWillOpen }}
    />
  );
});

const styles = StyleSheet.create({ foot: { minHeight: space.xxxl } });
