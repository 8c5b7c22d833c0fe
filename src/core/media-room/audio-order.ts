let last: Promise<unknown> = Promise.resolve();

/**
 * Carries out what changes the phone's call audio, one step after the other, whichever call or meeting asks: the late
 * end of one must not take the sound of the next.
 */
export function inAudioOrder<Result>(step: () => Promise<Result>): Promise<Result> {
  const done = last.then(step);
  last = done.catch(() => {});
  return done;
}
