import type { ChatMessageDto } from '@/contracts/messages';
import { RUN_ENDED_REPLY_TEXTS } from '@/contracts/runs';
import { isCardMessage } from '@/features/cards/card-message';
import { isMediaOnly } from '@/features/files/media/media';
import { attachmentsOf, quoteOf } from '@/features/messages/message-model';
import { isBareSticker, stickerOf } from '@/features/messages/sticker-pictures';
import { plansOf } from '@/features/runs/plan/plan-rules';
import { findCard, findFiles, findWords, type HistoryHit, type HistorySearch } from '../history/hits';
import type { ReadCursors } from '../reads/receipt-rules';
import {
  actionsOf,
  hasActions,
  hasRun,
  isAmongPeople,
  isStopped,
  isStreaming,
  type MessageActionSet,
  type RowFacts,
  saysStopped,
} from './body-rules';
import { delegationBriefOf, type ReceiptView } from './message-texts';

/** What can be done with a message. */
export type MessageEvents = {
  onActions: (message: ChatMessageDto, actions: MessageActionSet) => void;
  onRetry: (messageId: string) => void;
  onLocate: (messageId: string) => void;
  onOpenReceipt: (view: ReceiptView) => void;
};

/** What every view of a message gets. */
export type MessageProps = RowFacts &
  MessageEvents & {
    message: ChatMessageDto;
    conversationId: string;
    /** How far the others have read, on the one message that tells. */
    cursors?: ReadCursors;
  };

/** Opens what can be done with the words of a message, if there is anything. */
export function actionsOpener(props: MessageProps): (() => void) | undefined {
  const { message, onActions } = props;
  const actions = actionsOf(message, props);
  return hasActions(actions) ? () => onActions(message, actions) : undefined;
}

type Test = (message: ChatMessageDto, facts: RowFacts) => boolean;

const isAside = ({ kind, senderType }: ChatMessageDto): boolean => kind === 'system_note' || senderType === 'system';

/**
 * Messages that show as something of their own, not as what somebody said; the first that fits counts. A new kind
 * is a line here, and its view in part-views.tsx.
 */
export const ASIDES = {
  receipt: ({ kind }) => kind === 'receipt',
  call: ({ kind }) => kind === 'call',
  brief: (message) => isAside(message) && delegationBriefOf(message) !== null,
  note: isAside,
} satisfies Record<string, Test>;

type Part = {
  /** Whether the message holds it. */
  in: Test;
  /** Whether it says already what the text does, so that no bubble repeats it. */
  replacesWords?: Test;
  /** How a search in the history finds it. */
  find?: (message: ChatMessageDto, search: HistorySearch) => HistoryHit[];
};

/** What a spoken message can hold, from top to bottom. A new part is an entry here, and its view in part-views.tsx. */
export const PARTS = {
  run: { in: hasRun, replacesWords: isToldByRun },
  card: { in: isCardMessage, replacesWords: isCardMessage, find: findCard },
  words: { in: hasBubble, find: findWords },
  sticker: { in: (message) => stickerOf(message) !== null, replacesWords: isBareSticker },
  plans: { in: (message, { mine }) => !mine && plansOf(message).length > 0 },
  files: { in: (message) => attachmentsOf(message).length > 0, replacesWords: showsByItself, find: findFiles },
} satisfies Record<string, Part>;

export type AsideName = keyof typeof ASIDES;
export type PartName = keyof typeof PARTS;

export const asideOf = (message: ChatMessageDto, facts: RowFacts): AsideName | null =>
  keysOf(ASIDES).find((name) => (ASIDES[name] as Test)(message, facts)) ?? null;

export const partsOf = (message: ChatMessageDto, facts: RowFacts): PartName[] =>
  keysOf(PARTS).filter((name) => (PARTS[name] as Part).in(message, facts));

/** What a search finds in a message: its first part that fits. */
export function findIn(message: ChatMessageDto, search: HistorySearch): HistoryHit[] {
  for (const { find } of Object.values<Part>(PARTS)) {
    const hits = find?.(message, search) ?? [];
    if (hits.length) return hits;
  }
  return [];
}

const keysOf = <Table extends object>(table: Table) => Object.keys(table) as (keyof Table)[];

/** Pictures and videos stand without a bubble, unless there is something to say about them. */
function showsByItself(message: ChatMessageDto, facts: RowFacts): boolean {
  const offersRetry = facts.retry && !isAmongPeople(facts.conversationType);
  return isMediaOnly(message) && !saysStopped(message, facts) && !offersRetry;
}

/** Whether there is anything to put into a bubble. */
function hasBubble(message: ChatMessageDto, facts: RowFacts): boolean {
  if (Object.values<Part>(PARTS).some(({ replacesWords }) => replacesWords?.(message, facts))) return false;
  const hasWords = Boolean(message.content.text || quoteOf(message));
  return hasWords || isStreaming(message) || saysStopped(message, facts) || facts.retry;
}

/** The run itself tells that it is at work, and how it was ended. */
function isToldByRun(message: ChatMessageDto, facts: RowFacts): boolean {
  if (!hasRun(message, facts) || attachmentsOf(message).length > 0) return false;
  const text = message.content.text?.trim() ?? '';
  return !text || (isStopped(message) && RUN_ENDED_REPLY_TEXTS.some((ended) => ended === text));
}
