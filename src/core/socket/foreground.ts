import { isRecordingActive } from '@/core/busy/meeting-recording';
import { isPhoneCallActive } from '@/core/busy/phone-call';
import { onAppActivity } from '@/platform/app-state';
import { connectSocket, disconnectSocket, onSocketReplaced } from './socket';

/** Connects now and whenever the app comes back. Behind it only a voice call or a recording keeps the connection. */
export function connectInForeground(): () => void {
  connectSocket();
  const stopReplaced = onSocketReplaced(connectSocket);
  const stopActivity = onAppActivity((activity) => {
    if (activity === 'active') connectSocket();
    else if (!isPhoneCallActive() && !isRecordingActive()) disconnectSocket();
  });
  return () => {
    stopReplaced();
    stopActivity();
  };
}
