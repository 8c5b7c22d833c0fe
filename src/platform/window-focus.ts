/** The phone itself takes its focus into a window that opens, and back. */
export const startsWindow = {};
export function useFocusBack(): void {}
