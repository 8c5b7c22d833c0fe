import { setTimeout as wait } from 'node:timers/promises';
import { VOICE_EVENT } from '@/contracts/realtime';
import { worksInEnglish } from '../company';
import type { Person } from '../enterprise';
import { Raw } from '../http';
import type { Site } from '../site';

/** What anybody who dictates to this site is understood to say, for as long as there is something to hear. */
const CHINESE = [...'下周一上午十点开产品评审会，请把三号会议室留出来，也通知设计组和研发组的同事。'];
const ENGLISH = 'The launch review is on Monday at ten so please keep meeting room three free.'.split(/(?= )/);

/** 100 ms of mono 16-bit sound at 16 kHz. */
const FRAME_BYTES = 3200;
const FRAMES_PER_CHARACTER = 2;
const FRAMES_PER_WORD = 4;
const WAV_HEADER_BYTES = 44;
const QUIETEST_SPEECH = 800;
const UNREADABLE = '语音识别失败';

function isLoud(frame: Buffer): boolean {
  for (let at = 0; at + 1 < frame.length; at += 2) {
    if (Math.abs(frame.readInt16LE(at)) > QUIETEST_SPEECH) return true;
  }
  return false;
}

function wordsIn(loudFrames: number, speaker: Person): string {
  const [speech, frames] = worksInEnglish(speaker) ? [ENGLISH, FRAMES_PER_WORD] : [CHINESE, FRAMES_PER_CHARACTER];
  return speech.slice(0, Math.floor(loudFrames / frames)).join('');
}

const isRecording = (wav: Buffer) => wav.toString('latin1', 0, 4) === 'RIFF' && wav.readUInt32LE(24) === 16_000;

function transcriptOf(wav: Buffer, speaker: Person): string {
  let loudFrames = 0;
  for (let at = WAV_HEADER_BYTES; at < wav.length; at += FRAME_BYTES) {
    if (isLoud(wav.subarray(at, at + FRAME_BYTES))) loudFrames += 1;
  }
  return wordsIn(loudFrames, speaker);
}

export class Dictation {
  constructor({ on, realtime, enterprise }: Site) {
    on('POST /transcribe', { bytes: true }, ({ me, body }) => {
      const wav = body as Buffer;
      return new Raw('text/event-stream', async (response) => {
        const send = (event: object) => response.write(`data: ${JSON.stringify(event)}\n\n`);
        if (isRecording(wav)) {
          const text = transcriptOf(wav, me);
          for (const delta of text.match(/.{1,4}/g) ?? []) {
            send({ delta });
            await wait(60);
          }
          send({ done: true, text });
        } else {
          send({ error: UNREADABLE });
        }
        response.end();
      });
    });

    realtime.onSocket((socket, employeeId) => {
      let loudFrames = 0;
      let written = '';
      /** The sentences that won't change any more. */
      let settled = '';
      const forget = () => {
        loudFrames = 0;
        written = settled = '';
      };
      socket.on(VOICE_EVENT.start, (_: object, acknowledge: (answer: { ok: boolean }) => void) => {
        forget();
        acknowledge({ ok: true });
      });
      socket.on(VOICE_EVENT.cancel, forget);
      socket.on(VOICE_EVENT.chunk, (frame: unknown) => {
        if (!Buffer.isBuffer(frame) || frame.length > FRAME_BYTES) {
          return void socket.emit(VOICE_EVENT.error, { message: UNREADABLE });
        }
        if (isLoud(frame)) loudFrames += 1;
        const text = wordsIn(loudFrames, enterprise.personOf(employeeId));
        if (text === written) return;
        written = text;
        const sentenceEnd = /[，。.]$/.test(text);
        socket.emit(VOICE_EVENT.text, { text: text.slice(settled.length), sentenceEnd });
        if (sentenceEnd) settled = text;
      });
      socket.on(VOICE_EVENT.stop, () => socket.emit(VOICE_EVENT.done, { text: written }));
    });
  }
}
