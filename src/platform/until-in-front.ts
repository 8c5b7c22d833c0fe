import { getAppActivity, onAppActivity } from './app-state';

export async function untilInFront(): Promise<void> {
  if (getAppActivity() === 'active') return;
  await new Promise<void>((done) => {
    const stop = onAppActivity(() => {
      stop();
      done();
    });
  });
}
