/** A phone has a way back of its own, of which the navigator hears in time. */
export const holdBrowserBack = (_path: string, _ask: () => void) => () => {};
