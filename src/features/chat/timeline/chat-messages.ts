import type { SendMessageInput } from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';

/** What a screen sees of a conversation's messages. */
export type ChatMessagesState = {
  /** Oldest first; those under way to the site come last. */
  messages: ChatMessageDto[];
  loading: boolean;
  /** Why nothing could be loaded; null as soon as there is something to show. */
  error: Error | null;
  hasMoreBefore: boolean;
  loadingEarlier: boolean;
  /** Earlier messages were asked for at least once. */
  pagedBack: boolean;
  /** The messages shown end before the newest one: they were loaded around an old message. */
  hasMoreAfter: boolean;
  loadingLater: boolean;
  /** The site has not answered for a while: newer messages may be missing. */
  isLate: boolean;
  /** How many messages of others came since `hasMoreAfter`. */
  unseenTail: number;
  /** Changes whenever other messages take the place of those shown. */
  windowEpoch: number;
  /** The reply that is being written. */
  streamingMessage: ChatMessageDto | null;
  /** Where the unread messages began when the conversation was opened. */
  firstUnreadSeq: number | null;
};

/** What a screen can do with them. Every function may be handed on by itself and stays the same. */
export type ChatMessagesActions = {
  retry: () => void;
  loadEarlier: () => Promise<void>;
  loadLater: () => Promise<void>;
  jumpToLatest: () => Promise<void>;
  /** Loads what is around a message when needed; false when it can't be had. */
  ensureLoaded: (messageId: string) => Promise<boolean>;
  /** Leaves the messages as they are, whatever `ensureLoaded` still brings. */
  stay: () => void;
  /** Shows the message at once; fails with the `ApiError` when the site has not taken it. */
  send: (input: SendMessageInput) => Promise<void>;
  /** Stops a reply. */
  stop: (messageId: string) => Promise<void>;
  regenerate: (messageId: string) => Promise<void>;
  catchUp: () => Promise<void>;
  /** Tells up to which `seq` the messages have come before somebody's eyes. */
  see: (seq: number) => void;
};

export type ChatMessages = ChatMessagesState & ChatMessagesActions;

export type ChatMessagesOptions = {
  /** Null while there is no conversation yet. */
  conversationId: string | null;
  myId: string | null;
  /** My read position; leave it out as long as nothing is to be marked as read. */
  lastReadSeq?: number | null;
  /** Old messages are shown with only their surroundings, instead of everything since. */
  windows?: boolean;
};
