import { requireOptionalNativeModule } from 'expo';

type RecordingService = {
  start: (title: string, text: string, url: string | null) => Promise<void>;
  stop: () => Promise<void>;
};

const service = requireOptionalNativeModule<RecordingService>('RecordingService');

/**
 * Keeps the app and its microphone going behind other apps, with a notification whose tap opens `url`. Calls, meetings
 * and recordings share the one service: a further start shows the new texts. False where the phone has no such service.
 */
export async function startRecordingService(
  title: string,
  text: string,
  { url }: { url?: string } = {},
): Promise<boolean> {
  if (!service) return false;
  await service.start(title, text, url ?? null);
  return true;
}

/** Ends it, whoever started it. */
export const stopRecordingService = async (): Promise<void> => service?.stop();
