/** What a person typed as a percentage, whether or not the sign was typed, too; null for anything else. */
export function parsePercent(text: string): number | null {
  const digits = text.replace(/[%\s]/g, '');
  return /^\d{1,3}$/.test(digits) && Number(digits) <= 100 ? Number(digits) : null;
}
