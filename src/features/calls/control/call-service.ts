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
  private served: { call: CallEngine; id: string | null; listens: boolean } | null = null;

  /** Starts it for a call that needs it: at once, as only an app that is in front may do that. */
  follow(call: CallEngine): void {
    const { id, phase, micWanted: listens } = call;
    if (phase === 'incoming' || !call.active || getAppActivity() !== 'active') return;
    // Once the microphone is allowed the service must start again, or the phone won't let it listen.
    const { served } = this;
    if (served?.call === call && served.id === id && served.listens === listens) return;
    this.served = { call, id, listens };
    startRecordingService(...textsOf(call), id ? { url: deepLinkOf(id) } : {}).catch((error) =>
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
