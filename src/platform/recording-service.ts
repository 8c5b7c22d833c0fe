import { requireOptionalNativeModule } from 'expo';
import { AppRegistry } from 'react-native';

type RecordingService = {
  start: (title: string, text: string, url: string | null, isIdle: boolean) => Promise<void>;
  stop: () => Promise<void>;
};

const service = requireOptionalNativeModule<RecordingService>('RecordingService');

// The service runs it from its start to its end. Without a task the phone stops the app's timers behind other apps, and
// with them the search for a lost line.
if (service) AppRegistry.registerHeadlessTask('KeepTimers', () => () => new Promise(() => {}));

type ServiceOptions = {
  url?: string;
  /** Nothing goes on, and the phone may sleep: only the notification stays. */
  isIdle?: boolean;
};

let starting: Promise<void> = Promise.resolve();

/**
 * Keeps the app and its microphone going behind other apps, with a notification whose tap opens `url`. Calls, meetings
 * and recordings share the one service: a further start shows the new texts. False where the phone has no such service.
 */
export async function startRecordingService(
  title: string,
  text: string,
  { url, isIdle = false }: ServiceOptions = {},
): Promise<boolean> {
  if (!service) return false;
  starting = service.start(title, text, url ?? null, isIdle);
  await starting;
  return true;
}

/** Ends it, whoever started it. A start that is still under way would outlive an earlier end. */
export async function stopRecordingService(): Promise<void> {
  await starting.catch(() => {});
  await service?.stop();
}
