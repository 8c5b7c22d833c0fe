import { isPhoneCallActive } from '@/core/busy/phone-call';
import { onAppActivity } from '@/platform/app-state';
import { connectSocket, disconnectSocket, onSocketReplaced } from './socket';

/** Connects now and whenever the app comes back. Behind it only a voice call keeps the connection. */
export function connectInForeground(): () => void {
  connectSocket();
  const stopReplaced = onSocketReplaced(connectSocket);
  const stopActivity = onAppActivity((activity) => {
    if (activity === 'active') connectSocket();
    else if (!isPhoneCallActive()) disconnectSocket();
  });
  return () => {
    stopReplaced();
    stopActivity();
  };
}
