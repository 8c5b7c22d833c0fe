import { color } from '@/ui';

/** Up to three characters that stand for a group, without the word "group" at the end. */
export function groupInitials(title: string): string[] {
  const trimmed = title.trim();
  return [...(trimmed.replace(/群$/, '') || trimmed)].slice(0, 3);
}

const WORK_COLORS = [color.brand, color.brandSecondary, color.success, color.warning, color.accentInk] as const;

/** The same conversation gets the same colour in every client. */
export function workTileColor(id: string): string {
  let hash = 0;
  for (const character of id) hash = (hash * 31 + character.charCodeAt(0)) % 997;
  return WORK_COLORS[hash % WORK_COLORS.length]!;
}
