import { type ReactNode, type RefObject, useState } from 'react';
import type { ConversationDto } from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';
import { useClock } from '@/core/clock';
import { openDetail } from '@/core/links/navigation';
import { useOneTimeParam } from '@/core/links/one-time-param';
import { LoadState } from '@/core/query/load-state';
import { useWritingIn } from '@/features/composer/drafts.data';
import { isAfter } from '@/features/conversations/conversations.data';
import { displayTitle } from '@/features/conversations/titles';
import { useLocate, useLocateRequests } from '@/features/messages/locate.data';
import { isOptimistic } from '@/features/messages/message-model';
import { usePlanQuestion } from '@/features/runs/plan/plans.data';
import { startOfDay } from '@/features/work/days/calendar';
import { t } from '@/i18n/locale';
import { Loading } from '@/ui';
import { WorkHero } from './chat-frame';
import { MessageList, type MessageListRef } from './list/message-list';
import { buildRows, isSentFromHere } from './list/message-rows';
import { isAmongPeople } from './message/body-rules';
import { useRetryIds } from './message/message-actions.data';
import type { MessageEvents } from './message/message-parts';
import type { ReceiptView } from './message/message-texts';
import { type ReadConversation, receiptMessageId } from './reads/receipt-rules';
import { ReadersProvider } from './reads/receipts';
import { useReadReceipts } from './reads/receipts.data';
import { useSpokenNews } from './spoken-news.data';
import type { ChatMessages } from './timeline/chat-messages';
import { usePlanFollow } from './work-chat/plan-follow.data';

/** What there is to know of a conversation to show what was said in it. */
type TimelineConversation = ReadConversation &
  Pick<ConversationDto, 'id' | 'title'> &
  Partial<Pick<ConversationDto, 'lastMessageAt'>>;

type ChatTimelineProps = {
  id: string;
  /** Null while it isn't known. */
  conversation: TimelineConversation | null;
  chat: ChatMessages;
  myId: string | null;
  list: RefObject<MessageListRef | null>;
  onActions: MessageEvents['onActions'];
  /** The route's parameter that names a message to show. */
  locateParam?: string;
  /** Stands above the oldest message. */
  header?: ReactNode;
};

/** The messages of a chat screen, or why there are none. */
export function ChatTimeline(props: ChatTimelineProps) {
  const { id, conversation, chat, myId, list, onActions, locateParam = 'm', header } = props;
  const { messages, loading, error } = chat;
  const today = useClock((now) => startOfDay(now).getTime());
  const allRows = buildRows(messages, chat.firstUnreadSeq, new Date(today));
  const isWithAssistant = conversation !== null && !isAmongPeople(conversation.type);
  const retryIds = useRetryIds(messages, isWithAssistant, myId);
  // Opened at an old message, the screen doesn't show the newest ones first.
  const [hasOpened, setHasOpened] = useState(false);
  // What was sent from here stands in a list of its own until then, which is no place to look for it.
  const isWaiting = loading || !hasOpened;
  const { ensureLoaded, stay } = chat;
  const { locate, wanted, giveUp } = useLocate({ ensureLoaded, stay, list, rows: allRows, loading: isWaiting });
  useWritingIn(id, giveUp);
  useLocateRequests(id, locate);
  const isAsked = useOneTimeParam(locateParam, !loading, locate);
  const cursors = useReadReceipts(conversation, myId);
  useSpokenNews(chat, { type: conversation?.type ?? 'direct', myId });
  // Read on from an old message, what was said long ago is no news.
  usePlanFollow(messages, conversation?.type === 'assistant' && !loading && !chat.hasMoreAfter);
  const planQuestion = usePlanQuestion(isWithAssistant ? messages : NO_MESSAGES);
  const isOpening = loading || (!hasOpened && (isAsked || wanted?.isLoading));
  if (!isOpening && !hasOpened) setHasOpened(true);

  if (conversation?.type === 'work' && !loading && !error && !messages.length) {
    return <WorkHero title={displayTitle(conversation.title) || t('新工作对话')} />;
  }
  const rows = isOpening ? allRows.filter(isSentFromHere) : allRows;
  if (!conversation || (isOpening && !rows.length)) return <Loading />;
  if (error && !messages.length) return <LoadState query={{ error, refetch: chat.retry }} />;
  // My latest message isn't among those around an old one.
  const receiptId = chat.hasMoreAfter ? null : receiptMessageId(messages, myId, conversation.type);
  const newest = messages.findLast((message) => !isOptimistic(message));
  const lacksNewest = chat.isLate && !!newest && isAfter(conversation.lastMessageAt ?? null, newest.createdAt);
  return (
    <ReadersProvider cursors={cursors}>
      <MessageList
        // What is written before the others are there shows at once; then the list opens where it would have.
        key={isOpening ? 'sent' : 'all'}
        ref={list}
        rows={rows}
        conversationId={id}
        conversationType={conversation.type}
        myId={myId}
        openAt={wanted?.messageId}
        planQuestion={planQuestion}
        retryIds={retryIds}
        hasMoreBefore={chat.hasMoreBefore}
        loadingEarlier={chat.loadingEarlier}
        pagedBack={chat.pagedBack}
        onLoadEarlier={chat.loadEarlier}
        onLeave={giveUp}
        onSeen={chat.see}
        lacksNewest={lacksNewest}
        header={isOpening ? <Loading /> : header}
        onActions={onActions}
        onRetry={chat.regenerate}
        onLocate={locate}
        onOpenReceipt={openReceipt}
        readReceipt={receiptId !== null && cursors ? { messageId: receiptId, cursors } : null}
        streamWindow={{
          hasMoreAfter: chat.hasMoreAfter,
          loadingLater: chat.loadingLater,
          unseenTail: chat.unseenTail,
          windowEpoch: chat.windowEpoch,
          onLoadLater: chat.loadLater,
          onJumpToLatest: chat.jumpToLatest,
        }}
      />
    </ReadersProvider>
  );
}

const NO_MESSAGES: readonly ChatMessageDto[] = [];

const openReceipt = ({ object, messageId, conversationId }: ReceiptView) =>
  object && openDetail(object.type, object.id, { messageId, conversationId, from: conversationId });
