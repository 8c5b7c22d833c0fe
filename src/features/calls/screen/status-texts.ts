import type { PhoneCallState } from '@/core/busy/phone-call';
import { formatClock } from '@/i18n/date-texts';
import { t, tText } from '@/i18n/locale';
import { callSeconds } from '../rules/call-rules';
import { endCopy } from '../rules/endings';
import { groupStatusKey, statusKey } from '../rules/phase-texts';

/** How the call stands or ended, and what the site says about its failure. */
export function statusTexts(call: PhoneCallState, now: number): { status: string; message: string } {
  const { phase, mode, end, answeredAt, faces } = call;
  if (phase === 'ended' && end) {
    const { text, params, message } = endCopy(end);
    return { status: t(text, params), message: tText(message) };
  }
  const key = mode === 'group' ? groupStatusKey(phase) : statusKey(phase, call);
  const time = formatClock(callSeconds(answeredAt, now));
  const running = mode === 'group' ? `${t('{count} 人', { count: Math.max(1, faces.length) })} · ${time}` : time;
  return { status: key ? t(key) : running, message: '' };
}
