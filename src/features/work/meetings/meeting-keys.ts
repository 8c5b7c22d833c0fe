/** A key that holds the moment at which it was made, and some random letters. */
export function stampedKey(prefix: string, letters: number): string {
  const random = Array.from({ length: letters }, () => Math.floor(Math.random() * 36).toString(36));
  return `${prefix}-${Date.now().toString(36)}-${random.join('')}`;
}

/** Meetings name their writes in a way of their own. A form keeps its name for every try. */
export const newMeetingActionId = (): string => stampedKey('m', 12);
