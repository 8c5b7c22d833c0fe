import type { ChatMessageDto } from '@/contracts/messages';
import { getTimeZone } from '@/core/clock';
import { rowKeyOf } from '@/features/conversations/sending/sending';
import { isOptimistic } from '@/features/messages/message-model';
import { clock, formatDay, sameDay } from '@/i18n/date-texts';
import { getLocale } from '@/i18n/locale';

/** Messages closer together than this share one time. */
const DIVIDER_GAP_MS = 5 * 60 * 1000;

type Dated = Pick<ChatMessageDto, 'createdAt'>;

/** The time above a message, unless the one before it is recent and of the same day. */
export function timeDivider(message: Dated, previous: Dated | null, now: Date): string | null {
  const date = new Date(message.createdAt);
  const before = previous && new Date(previous.createdAt);
  if (!before || !sameDay(date, before)) return formatDay(date, now);
  if (date.getTime() - before.getTime() < DIVIDER_GAP_MS) return null;
  return sameDay(date, now) ? clock(date) : formatDay(date, now);
}

/** A message with what stands above it. */
export type TimelineRow = {
  key: string;
  message: ChatMessageDto;
  index: number;
  divider: string | null;
  unreadMarker: boolean;
};

/** Also once the site's copy has taken over the row. */
export const isSentFromHere = ({ key }: TimelineRow): boolean => isOptimistic({ id: key });

type Known = { row: TimelineRow; after: string | undefined; said: string };
const known = new WeakMap<ChatMessageDto, Known>();

/**
 * The rows of a list, oldest message first. A row stays the same object as long as it shows the same: telling the
 * time of thousands of messages anew would cost more than anything else while a reply streams.
 */
export function buildRows(
  messages: readonly ChatMessageDto[],
  firstUnreadSeq: number | null,
  today = new Date(),
): TimelineRow[] {
  // Dividers are said in the reader's language and time zone, and as seen from today.
  const said = [getLocale(), getTimeZone(), today.toDateString()].join();
  return messages.map((message, index) => {
    const previous = messages[index - 1] ?? null;
    const unreadMarker = message.seq === firstUnreadSeq;
    const last = known.get(message);
    const isSame = last?.after === previous?.createdAt && last?.said === said;
    if (last && isSame && last.row.index === index && last.row.unreadMarker === unreadMarker) return last.row;
    const divider = last && isSame ? last.row.divider : timeDivider(message, previous, today);
    const row = { key: rowKeyOf(message), message, index, divider, unreadMarker };
    known.set(message, { row, after: previous?.createdAt, said });
    return row;
  });
}
