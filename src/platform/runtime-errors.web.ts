/** Hears every exception that nobody caught. None ends the page, and the browser writes each to its console itself. */
export function onUncaughtError(listener: (error: unknown, isFatal: boolean, passOn: () => void) => void): void {
  globalThis.addEventListener?.('error', ({ error }) => {
    // The browser also says in this way that a layout took it more than one round, which is no error.
    if (error) listener(error, false, () => {});
  });
}

/** Hears the reason of every promise that failed with nobody waiting for it. */
export function onUnhandledRejection(listener: (reason: unknown) => void): void {
  globalThis.addEventListener?.('unhandledrejection', (event) => listener(event.reason));
}
