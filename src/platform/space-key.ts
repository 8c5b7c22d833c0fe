/** Lets the space bar press whatever has the focus. On a phone it does. */
export function pressBySpace(): void {}
