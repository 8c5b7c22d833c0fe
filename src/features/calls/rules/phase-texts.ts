import type { PhoneCallPhase } from '@/core/busy/phone-call';
import { formatClock } from '@/features/work/meetings/meeting-times';

type Phase = PhoneCallPhase | null;

const WEAK_LINE = '网络不佳，正在重新连接…';

/** What a call's screen says, for `t`; null where it shows how long people have talked. */
export function statusKey(phase: Phase, { peerAway }: { peerAway: boolean }): string | null {
  switch (phase) {
    case 'dialing':
    case 'ringing':
      return '正在呼叫…';
    case 'incoming':
      return '邀请你语音通话';
    case 'connecting':
      return '正在接通…';
    case 'reconnecting':
      return WEAK_LINE;
    default:
      return phase === 'connected' && peerAway ? '对方连接中断，等待重连…' : null;
  }
}

export function groupStatusKey(phase: Phase): string | null {
  if (phase === 'dialing' || phase === 'connecting') return '正在加入…';
  return phase === 'reconnecting' ? WEAK_LINE : null;
}

/** What the pill of a call says: whom it is with, and how it stands. */
export function pillText(name: string, phase: Phase, seconds: number) {
  const title = name.trim() || '…';
  if (phase === 'connected') return { name: title, detail: formatClock(seconds), translate: false };
  if (phase === 'incoming') return { name: title, detail: '来电', translate: true };
  const isCalling = phase === 'dialing' || phase === 'ringing';
  return { name: title, detail: isCalling ? '正在呼叫…' : '连接中…', translate: true };
}
