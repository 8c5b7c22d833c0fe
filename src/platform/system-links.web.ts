import { onTestSignal } from './test-signals';

/** Calls the listener with every link that a test opens in place of the system. */
export const onSystemLink = (listener: (link: string) => void): void => onTestSignal('link', listener);
