/** The site leaves alone what isn't sent, so that a text that was emptied is sent as such. */
export const textOrNothing = (text: string, before: string | null): string | undefined =>
  text.trim() || (before ? '' : undefined);
