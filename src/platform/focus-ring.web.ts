/** Gives what has the focus a ring of this colour, where it has no other one: the browser's own is black. */
export function colourFocus(colour: string): void {
  const style = document.createElement('style');
  style.textContent = `:where(:focus-visible) { outline-color: ${colour}; }`;
  document.head.append(style);
}
