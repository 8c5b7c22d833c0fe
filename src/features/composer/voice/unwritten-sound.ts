import { TARGET_SAMPLE_RATE } from '@/core/microphone/pcm';
import { joinTranscript } from '../composer-rules';
import { MAX_RECORDING_SECONDS, type TranscribeOptions, transcribeWav } from './transcribe';
import { encodeWav } from './wav';

export type Frame = Int16Array<ArrayBuffer>;

/** What was said without becoming words. */
export type Unwritten = {
  frames: readonly Frame[];
  /** The words that showed when it was given up, and those at their beginning that the sound does not hold any more. */
  shown: string;
  certain: string;
};

/** Two dictations in a row as one, unless the later one has words whose sound is gone: they would be lost in between. */
export const joinUnwritten = (earlier: Unwritten, { frames, ...words }: Unwritten): Unwritten => ({
  ...(words.certain ? words : { ...earlier, shown: joinTranscript(earlier.shown, words.shown).trimEnd() }),
  frames: [...earlier.frames, ...frames],
});

export const MAX_RECORDED_SAMPLES = MAX_RECORDING_SECONDS * TARGET_SAMPLE_RATE;

export const samplesIn = (frames: readonly Frame[]): number => frames.reduce((sum, { length }) => sum + length, 0);

/** As many recordings as the site needs, which takes no longer ones. */
function piecesOf(frames: readonly Frame[]): Frame[][] {
  const pieces: Frame[][] = [[]];
  for (const frame of frames) {
    if (samplesIn(pieces.at(-1)!) + frame.length > MAX_RECORDED_SAMPLES) pieces.push([]);
    pieces.at(-1)!.push(frame);
  }
  return pieces;
}

/** Has the site write down what was said, however long it is. */
export async function writeDown(
  frames: readonly Frame[],
  { onText, signal }: Required<TranscribeOptions>,
): Promise<string> {
  let text = '';
  for (const piece of piecesOf(frames)) {
    const before = text;
    const options = { signal, onText: (more: string) => onText(before + more) };
    text += await transcribeWav(encodeWav(piece), samplesIn(piece) / TARGET_SAMPLE_RATE, options);
  }
  return text;
}
