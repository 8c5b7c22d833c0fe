/** Gives what has the focus a ring of this colour. Android draws its own. */
export function colourFocus(_colour: string): void {}
