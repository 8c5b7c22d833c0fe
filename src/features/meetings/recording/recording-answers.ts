import { MREC_EVENT } from '@/contracts/realtime';
import { pause } from '@/core/write/insist';
import type { RecordingLine } from './recording-line';

const CONNECT_MS = 8000;
const RETRY_MS = 1000;
export const ANSWER_MS = 6000;

/** The site's words for a recording that goes on already: by this very connection, or by a lost one or another device. */
const GOES_ON_HERE = '当前连接已在录音中';
const GOES_ON = '录音已在';

type Answer = { ok?: unknown; message?: unknown } | null | undefined;
/** "none": the line gave no answer in time. */
type StartAnswer = Answer | 'none';

export const messageOf = (answer: StartAnswer): string => {
  const { message } = Object(answer) as { message?: unknown };
  return typeof message === 'string' ? message : '';
};

export const isAccepted = (answer: StartAnswer): boolean =>
  (Object(answer) as { ok?: unknown }).ok === true || messageOf(answer).includes(GOES_ON_HERE);

export const isHeldByLostLine = (answer: StartAnswer): boolean =>
  !isAccepted(answer) && messageOf(answer).includes(GOES_ON);

/** Asks the site to record; for so long, should it still hold the recording for a line that is lost. */
export async function askForRecording(line: RecordingLine, meetingId: string, patienceMs = 0): Promise<StartAnswer> {
  const giveUpAt = Date.now() + patienceMs;
  for (;;) {
    const answer = (line.request(MREC_EVENT.start, { meetingId }, ANSWER_MS) as Promise<Answer>).catch(
      () => 'none' as const,
    );
    if (!isHeldByLostLine(await answer) || line.closed || Date.now() >= giveUpAt) return answer;
    await pause(RETRY_MS);
  }
}

export function waitForConnection(line: RecordingLine): Promise<boolean> {
  if (line.connected) return Promise.resolve(true);
  return new Promise((resolve) => {
    const answer = () => {
      stop();
      clearTimeout(timer);
      clearInterval(trying);
      resolve(line.connected);
    };
    const stop = line.onConnect(answer);
    const timer = setTimeout(answer, CONNECT_MS);
    const trying = setInterval(line.connect, RETRY_MS);
    line.connect();
  });
}
