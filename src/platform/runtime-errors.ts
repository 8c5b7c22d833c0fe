type Hermes = {
  enablePromiseRejectionTracker?: (options: {
    allRejections: boolean;
    onUnhandled: (id: number, reason: unknown) => void;
  }) => void;
};

/**
 * Hears every exception that nobody caught. `passOn` hands it to the handler that was there before, which ends the
 * app after a fatal one: call it in any case.
 */
export function onUncaughtError(listener: (error: unknown, isFatal: boolean, passOn: () => void) => void): void {
  const previous = ErrorUtils.getGlobalHandler();
  ErrorUtils.setGlobalHandler((error, isFatal) => listener(error, isFatal === true, () => previous?.(error, isFatal)));
}

/** Hears the reason of every promise that failed with nobody waiting for it. */
export function onUnhandledRejection(listener: (reason: unknown) => void): void {
  const { HermesInternal: hermes } = globalThis as { HermesInternal?: Hermes };
  hermes?.enablePromiseRejectionTracker?.({ allRejections: true, onUnhandled: (_, reason) => listener(reason) });
}
