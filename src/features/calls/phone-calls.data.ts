import { router } from 'expo-router';
import { useEffect } from 'react';
import { wantsProximity } from '@/core/busy/call-media';
import { onCallSignal } from '@/core/busy/call-signals';
import { useMeetingCallStore } from '@/core/busy/meeting-call';
import { useRecorderStore } from '@/core/busy/meeting-recording';
import { usePhoneCallStore } from '@/core/busy/phone-call';
import { onConsentWithdrawn } from '@/core/consents/consents';
import { closeBeside } from '@/core/links/navigation';
import { holdToEar } from '@/core/media-room/near-ear';
import { LiveKitTransport } from '@/core/media-room/transport';
import { onSignedOut } from '@/core/session/session';
import { useServerEvents, useSocketReconnect } from '@/core/socket/socket-hooks';
import { getAppActivity, onAppActivity } from '@/platform/app-state';
import { callsApi } from './calls-api';
import { CallSync } from './control/call-sync.data';
import { DeviceCalls } from './control/device-calls.data';
import { PhoneCall } from './engine/phone-call';
import { hasCallAudio } from './rules/call-rules';

/** What the user does with voice calls. How the call stands is in `usePhoneCall`. */
export const phoneCalls = new DeviceCalls({
  api: callsApi,
  store: usePhoneCallStore,
  newTransport: () => new LiveKitTransport(),
  // Opened again at once, above the chat that a notification opens too, a push would count as a second tap.
  showScreen: (id) => {
    closeBeside();
    router.navigate({ pathname: '/calls/[id]', params: { id } });
  },
});

const sync = new CallSync(phoneCalls, callsApi);

export const openCallTranscript = (id: string) => router.push({ pathname: '/calls/[id]/transcript', params: { id } });

/** Follows the site's calls for the signed-in employee. */
export function usePhoneCalls(enabled: boolean, employeeId: string | null): void {
  const viewerId = enabled ? employeeId : null;
  useEffect(() => sync.setPhoneCallViewer(viewerId), [viewerId]);
  useServerEvents((event) => {
    if (!viewerId) return;
    if (event.type === 'call.updated') sync.handleCallUpdate(event.call);
    if (event.type === 'call.transcript') sync.handleTranscriptLine(event.callId, event.segment);
  });
  useSocketReconnect(() => void sync.syncCalls());
}

/** Ties voice calls to what happens around them, from the start of the app on. */
export function installPhoneCalls(): void {
  onSignedOut(async () => {
    sync.setPhoneCallViewer(null);
    phoneCalls.hangUpPhoneCall();
    // The site hears of it as long as it knows who says so.
    await phoneCalls.settled();
  });
  onConsentWithdrawn(() => phoneCalls.hangUpPhoneCall());
  onCallSignal((tappedId) => {
    void sync.syncCalls();
    if (tappedId) void sync.explainSilence(tappedId);
  });
  // Whoever rang in a meeting was not heard, and may still be waiting.
  useMeetingCallStore.subscribe((now, before) => {
    if (before.status && !now.status) void sync.syncActiveCalls();
  });
  useRecorderStore.subscribe((now, before) => {
    if (before.phase !== 'idle' && now.phase === 'idle') void sync.syncActiveCalls();
  });
  usePhoneCallStore.subscribe(followEar);
  onAppActivity((activity) => {
    followEar();
    if (activity === 'active') void comeBack();
    else if (phoneCalls.current?.phase === 'incoming') phoneCalls.tones.set(phoneCalls.current, null);
  });
}

function followEar() {
  const { phase, output } = usePhoneCallStore.getState();
  holdToEar('voice', wantsProximity(hasCallAudio(phase), output, getAppActivity()));
}

/** Timers and lines stand still in the background: what was missed is made up for. */
async function comeBack() {
  const { current } = phoneCalls;
  if (current && hasCallAudio(current.phase)) {
    void phoneCalls.retryPhoneCallMicrophone();
    current.noteLost();
  }
  void sync.syncGroupCalls();
  await sync.syncActiveCalls();
  const ringing = phoneCalls.current;
  if (ringing instanceof PhoneCall && ringing !== phoneCalls.answering && getAppActivity() === 'active') ringing.ring();
}
