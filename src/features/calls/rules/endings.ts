import type { CallDto } from '@/contracts/calls';
import type { CallEnd, PhoneCallState } from '@/core/busy/phone-call';
import { formatClock } from '@/i18n/date-texts';
import type { ToastTone } from '@/ui';

type Direction = PhoneCallState['direction'];

/** Each side hears of an end in words of its own. */
type Ends = {
  outgoing: 'noAnswer' | 'declined' | 'busy' | 'failed';
  incoming: 'missed' | 'rejected' | 'callerCancelled' | 'failed';
};

const KINDS: Partial<Record<CallDto['status'], Ends>> = {
  missed: { outgoing: 'noAnswer', incoming: 'missed' },
  declined: { outgoing: 'declined', incoming: 'rejected' },
  cancelled: { outgoing: 'failed', incoming: 'callerCancelled' },
  busy: { outgoing: 'busy', incoming: 'missed' },
  failed: { outgoing: 'failed', incoming: 'failed' },
};

/** How a call that the site calls over ended for this side of it. */
export function endOfStatus({ status, durationSeconds: seconds }: CallDto, direction: Direction): CallEnd {
  const kind = KINDS[status]?.[direction];
  return kind ? { kind } : { kind: 'ended', seconds };
}

type Ending = {
  /** A text for `t`. */
  text: string;
  /** How long the call's screen goes on showing it. */
  lingerMs: number;
  /** The user did it, and needn't be told. */
  isOwnDoing?: boolean;
  tone?: ToastTone;
};

const ENDINGS: Record<CallEnd['kind'], Ending> = {
  hungUp: { text: '通话已结束 {duration}', lingerMs: 1200, isOwnDoing: true },
  ended: { text: '通话已结束 {duration}', lingerMs: 2000 },
  declined: { text: '对方已拒绝', lingerMs: 2000 },
  noAnswer: { text: '对方未接听', lingerMs: 2000 },
  busy: { text: '对方正在通话中', lingerMs: 2000 },
  cancelled: { text: '已取消', lingerMs: 700, isOwnDoing: true },
  callerCancelled: { text: '对方已取消', lingerMs: 1500 },
  missed: { text: '未接来电', lingerMs: 1500 },
  rejected: { text: '已拒绝', lingerMs: 400, isOwnDoing: true },
  elsewhere: { text: '已在其他设备接听', lingerMs: 1500 },
  replaced: { text: '通话已转到其他设备', lingerMs: 2000 },
  lost: { text: '网络中断，通话已结束', lingerMs: 2000, tone: 'error' },
  failed: { text: '通话未接通', lingerMs: 2000, tone: 'error' },
  crossed: { text: '通话未接通', lingerMs: 0, isOwnDoing: true },
  left: { text: '已离开通话', lingerMs: 600, isOwnDoing: true },
  removed: { text: '你已不在该群聊中', lingerMs: 2000 },
  notJoined: { text: '无法加入通话', lingerMs: 2000, tone: 'error' },
};

const READING_MS = 500;

/** What is said of an ending, and for how long; `message` is the site's own words. */
export function endCopy({ kind, seconds = 0, message }: CallEnd) {
  const { lingerMs, ...ending } = ENDINGS[kind];
  const params = { duration: formatClock(seconds) };
  return { tone: 'info' as ToastTone, ...ending, params, message, lingerMs: lingerMs + (message ? READING_MS : 0) };
}

/** A call that was over before this device got in. */
export const TOO_LATE: CallEnd = { kind: 'notJoined', message: '通话已结束' };
