import { askForEarphones } from '@/platform/call-audio';
import { askMicrophonePermission, getMicrophonePermission } from '@/platform/microphone';

/** Whether a call may listen, asked if need be. One that may not goes on without. */
export async function callMicrophone(): Promise<boolean> {
  try {
    const { granted, canAskAgain } = await getMicrophonePermission();
    const mayListen = granted || (canAskAgain && (await askMicrophonePermission()).granted);
    await askForEarphones();
    return mayListen;
  } catch {
    return false;
  }
}

export const mayListenNow = async (): Promise<boolean> =>
  getMicrophonePermission().then(
    ({ granted }) => granted,
    () => false,
  );
