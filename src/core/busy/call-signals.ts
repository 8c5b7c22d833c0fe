import { createListeners } from '@/core/listeners';

const signals = createListeners<string | null>();

/**
 * A call signal says that the site knows something new about calls; whoever runs them asks the site what. It names the call
 * that somebody has just tapped on, if any.
 */
export const noteCallSignal = signals.call;
export const onCallSignal = signals.add;
