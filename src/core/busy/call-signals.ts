import { createListeners } from '@/core/listeners';

const signals = createListeners();

/** A call signal says that the site knows something new about calls; whoever runs them asks the site what. */
export const noteCallSignal = signals.call;
export const onCallSignal = signals.add;
