import { create } from 'zustand';
import { PcmChunker } from '@/core/microphone/pcm';
import { ownStorage } from '@/core/session/own-storage';
import { onSignedOut } from '@/core/session/session';
import type { Frame, Unwritten } from './unwritten-sound';

/** What was said into each draft and waits for a line, also when its screen is left. */
export const useUnwritten = create<Record<string, Unwritten | undefined>>(() => ({}));
onSignedOut(() => useUnwritten.setState({}, true));

/** The latest of it waits for the next start, too: the device's store can't give back more than 2 MB in one piece. */
const stored = ownStorage<{ draftKey: string; sound: string; shown: string; certain: string } | null>('vl.dictated');
/** Half a minute, which is as long as a recording is. */
const STORED_FRAMES = 300;

useUnwritten.subscribe((all) => {
  const [draftKey, latest] = Object.entries(all).findLast(([, one]) => one) ?? [];
  stored.write(draftKey && latest ? packed(draftKey, latest) : null);
});

const packed = (draftKey: string, { frames, ...words }: Unwritten) => ({
  draftKey,
  ...words,
  sound: btoa(frames.slice(-STORED_FRAMES).map(lettersOf).join('')),
});

// Half a minute is a million bytes, and with an iterator each takes many times as long.
const lettersOf = ({ buffer, byteOffset, byteLength }: Frame): string =>
  Reflect.apply(String.fromCharCode, null, new Uint8Array(buffer, byteOffset, byteLength));

function bytesOf(letters: string): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(letters.length);
  for (let i = 0; i < letters.length; i++) bytes[i] = letters.charCodeAt(i);
  return bytes;
}

/** Brings back what had been said when the app ended. */
export async function restoreUnwritten(employeeId: string): Promise<void> {
  const left = await stored.takeUp(employeeId);
  if (!left) return;
  const { draftKey, sound, ...words } = left;
  const frames = new PcmChunker().push(new Int16Array(bytesOf(atob(sound)).buffer));
  useUnwritten.setState((all) => ({ [draftKey]: all[draftKey] ?? { ...words, frames } }));
}
