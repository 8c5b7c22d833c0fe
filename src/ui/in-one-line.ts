/** Facts beside each other, without those that are missing. `spoken` says the same to a screen reader. */
export const inOneLine = (...facts: readonly (string | null | undefined | false)[]): string =>
  facts.filter(Boolean).join(' · ');
