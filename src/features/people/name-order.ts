/** Compares two names as Chinese lists them, whatever the language of the interface. */
export const byName: (a: string, b: string) => number = new Intl.Collator('zh').compare;
