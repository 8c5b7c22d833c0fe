/** Lets the finger that is down press nothing when it is lifted. On a phone it doesn't anyway. */
export function ignoreLift(): void {}
