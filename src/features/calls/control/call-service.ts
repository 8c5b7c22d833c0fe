import { isMeetingCallActive } from '@/core/busy/meeting-call';
import { isRecordingActive } from '@/core/busy/meeting-recording';
import { urlPart } from '@/core/url-part';
import { t } from '@/i18n/locale';
import { getAppActivity } from '@/platform/app-state';
import { startRecordingService, stopRecordingService } from '@/platform/recording-service';
import type { CallEngine } from '../engine/call-engine';
import { GroupCall } from '../engine/group-call';

const deepLinkOf = (callId: string) => `velmora://calls/${urlPart(callId)}`;

const textsOf = (call: CallEngine): [title: string, text: string] =>
  call instanceof GroupCall
    ? [t('群语音通话'), call.groupName]
    : [t('语音通话'), t('与 {name} 通话中', { name: call.peer?.name ?? '' })];

/** The phone's service that keeps a call going while other apps are in front. */
export class CallService {
  private served: { call: CallEngine; listens: boolean } | null = null;

  /** Starts it for a call that needs it. Only an app that is in front may do that. */
  follow(call: CallEngine): void {
    const needsIt = call.phase === 'ringing' || call.phase === 'connecting' || call.phase === 'connected';
    if (!needsIt || !call.id || getAppActivity() !== 'active') return;
    // Once the microphone is allowed the service must start again, or the phone won't let it listen.
    if (this.served?.call === call && this.served.listens === call.micWanted) return;
    this.served = { call, listens: call.micWanted };
    startRecordingService(...textsOf(call), { url: deepLinkOf(call.id) }).catch((error) =>
      console.warn('call service:', error),
    );
  }

  /** Meetings and recordings use the same one. */
  release(call: CallEngine): void {
    if (this.served?.call !== call) return;
    this.served = null;
    if (!isMeetingCallActive() && !isRecordingActive()) stopRecordingService().catch(() => {});
  }
}
