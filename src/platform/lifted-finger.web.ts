/** Lets the finger that is down press nothing when it is lifted: a browser presses what has come to lie under it. */
export function ignoreLift(): void {
  const ignore = (event: Event) => event.preventDefault();
  addEventListener('touchend', ignore, { once: true, passive: false });
  addEventListener('mouseup', () => removeEventListener('touchend', ignore), { once: true });
}
