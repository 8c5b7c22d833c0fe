import { Overtaken } from './settle';

/** A text is replaced only by somebody who knows it: it may have been open for long. */
export function refuseUnseen(stored: string | null | undefined, known: readonly string[]) {
  if (!known.includes(stored ?? '')) throw new Overtaken();
}
