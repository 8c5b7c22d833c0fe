import {
  CARD_ACTION_LABELS,
  cardKindOf,
  DELIVERY_DRAFT_COPY,
  DRAFT_OPERATION_COPY,
  type DraftDto,
  EMAIL_CARD_FIELDS,
} from '@/contracts/cards';
import { lookupTable } from '@/contracts/lookup-table';
import { siteNow } from '@/core/site/site-clock';
import { spanOf } from '@/features/work/days/written-times';
import { hasLiveCard } from './card-message';

// Texts are keys for `t`.

/** How a draft shows. */
export type DraftState =
  /** It waits for a decision. `action` belongs into its status, {object} is what the card is about. */
  | { mode: 'open'; status: { source: string; action?: string }; hint: string; done: string }
  /** Its object shows in its place. */
  | { mode: 'live' }
  /** A digital employee works on it. */
  | { mode: 'delegated' }
  | { mode: 'sent' }
  | { mode: 'dead' };

const OPERATION_COPY = lookupTable(DRAFT_OPERATION_COPY);
const DELIVERY_COPY = lookupTable(DELIVERY_DRAFT_COPY);
const ACTION_LABELS = lookupTable(CARD_ACTION_LABELS);
const DEAD_DRAFT_LABELS = lookupTable({ superseded: '已废弃', confirmed: '已确认' });

/** What is said of new drafts that deliver something. */
const deliveryCopyOf = (draft: DraftDto) =>
  draft.operation === 'create' ? DELIVERY_COPY[cardKindOf(draft)] : undefined;

export const isOpen = ({ status }: Pick<DraftDto, 'status'>): boolean => status === 'draft' || status === 'confirming';

/** What was decided stays so: nothing about it needs to be asked again. */
export const isSettled = (draft: DraftDto | undefined): boolean => draft !== undefined && !isOpen(draft);

const MINUTE_MS = 60_000;

/**
 * Whether a draft comes too late for its hour: nothing is entered once it has begun, nor moved to what is over. Where one
 * was on whole days can be noted later, what comes again goes on, and a task may well be due.
 */
export function isTooLate({ objectType, operation, fields }: DraftDto, now: Date): boolean {
  const takesTime = objectType === 'meeting' || objectType === 'schedule';
  const comesAgain = fields.some(({ label }) => label === '重复');
  const span = spanOf(fields.find(({ label }) => label === '时间')?.value ?? '');
  if (!takesTime || comesAgain || !span) return false;
  const last = lookupTable({ create: span.start, modify: span.end })[operation];
  return last !== undefined && siteNow(now.getTime()) - last.getTime() >= MINUTE_MS;
}

export function draftState(draft: DraftDto): DraftState {
  const { status, objectType, objectId } = draft;
  if (isOpen(draft)) return openState(draft);
  if (objectType === 'email' && status === 'confirmed') return { mode: 'sent' };
  if (objectType === 'delegation' && objectId) return { mode: 'delegated' };
  return { mode: hasLiveCard({ type: objectType, id: objectId }) ? 'live' : 'dead' };
}

function openState(draft: DraftDto): DraftState {
  const { operation, actionKey } = draft;
  const copy = OPERATION_COPY[operation] ?? DRAFT_OPERATION_COPY.create;
  const action = operation === 'act' && actionKey ? ACTION_LABELS[actionKey] : undefined;
  const status = action ? { source: '待确认{action}', action } : { source: copy.status };
  return { mode: 'open', status, hint: copy.hint, done: copy.done, ...deliveryCopyOf(draft) };
}

/** How turning a draft down is called: what would have been cancelled takes place, and must not seem cancelled now. */
export const refusalCopy = ({ operation, actionKey }: DraftDto) =>
  operation === 'cancel' || actionKey === 'cancel'
    ? { label: '不取消', done: '已保留' }
    : { label: '取消', done: '已取消' };

/** What became of a draft that is no longer open; empty for a state that came later. */
export function settledLabel(draft: DraftDto): string {
  if (draft.status === 'cancelled') return refusalCopy(draft).done;
  const delivered = draft.status === 'confirmed' && deliveryCopyOf(draft)?.done;
  return delivered || DEAD_DRAFT_LABELS[draft.status] || '';
}

export type EmailState = 'open' | 'sending' | 'failed' | 'sent';

/** `sending` tells that this device is at it. */
export function emailCardState({ status, fields }: DraftDto, sending: boolean): EmailState {
  if (status === 'confirmed') return 'sent';
  if (sending || status === 'confirming') return 'sending';
  return fields.some(({ label }) => label === EMAIL_CARD_FIELDS.lastFailure) ? 'failed' : 'open';
}
