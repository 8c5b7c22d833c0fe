import type { PhoneCallPhase } from '@/core/busy/phone-call';
import { formatClock } from '@/i18n/date-texts';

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
      return peerAway ? '等待对方接入…' : '正在接通…';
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

/** How a call stands, as its pill says it: a text for `t`, or how long people have talked. */
export function pillText(phase: Phase, seconds: number): { key: string | null; time: string } {
  const time = formatClock(seconds);
  if (phase === 'connected') return { key: null, time };
  if (phase === 'incoming') return { key: '来电', time };
  return { key: phase === 'dialing' || phase === 'ringing' ? '正在呼叫…' : '连接中…', time };
}
