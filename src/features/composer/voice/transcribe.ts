import { apiHeaders, apiUrl } from '@/core/http/client';
import { limitTime } from '@/core/time-limit';
import { t } from '@/i18n/locale';
import { applyTranscriptEvent, createSseParser, TranscribeError } from './transcript-events';

export const MAX_RECORDING_SECONDS = 30;

const TIMEOUT_MS = 60_000;

export type TranscribeOptions = {
  /** Called with the whole text so far whenever it changes. */
  onText?: (text: string) => void;
  signal?: AbortSignal;
};

/** Has the site write down a recording. Rejects with an error whose message is for people. */
export async function transcribeWav(
  wav: Uint8Array<ArrayBuffer>,
  seconds: number,
  { onText, signal }: TranscribeOptions = {},
): Promise<string> {
  const limit = limitTime(TIMEOUT_MS, signal);
  let isAnswered = false;
  try {
    // Address and token are taken in the same step, or a switch would send one site's token to another.
    const url = apiUrl(`/transcribe?seconds=${Math.min(seconds, MAX_RECORDING_SECONDS).toFixed(1)}`);
    const headers = await apiHeaders({ 'Content-Type': 'audio/wav' });
    const response = await fetch(url, {
      method: 'POST',
      headers,
      body: wav,
      signal: limit.signal,
      credentials: 'omit',
    });
    isAnswered = true;
    if (!response.ok || !response.body) {
      const answer = await response.json().catch(() => null);
      throw new TranscribeError(answer?.message);
    }
    return await readTranscript(response.body, onText);
  } catch (error) {
    if (error instanceof TranscribeError) throw error;
    throw isAnswered ? new TranscribeError() : new Error(t('网络连接失败，请检查网络后重试'));
  } finally {
    limit.stop();
  }
}

/** Follows the answer while it is being written. One that stops before it says that it is whole has lost words, or isn't one. */
async function readTranscript(body: ReadableStream<Uint8Array>, onText?: (text: string) => void): Promise<string> {
  const reader = body.getReader();
  const decoder = new TextDecoder();
  const parser = createSseParser();
  let text = '';
  let isWhole = false;
  while (true) {
    const { done, value } = await reader.read();
    const events = parser.push(done ? decoder.decode() : decoder.decode(value, { stream: true }));
    for (const event of done ? [...events, ...parser.end()] : events) {
      const next = applyTranscriptEvent(text, event);
      if (next !== text) onText?.(next);
      text = next;
      isWhole ||= event.done === true;
    }
    if (done && !isWhole) throw new TranscribeError();
    if (done) return text;
  }
}
