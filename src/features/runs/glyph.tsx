import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import type { ComponentProps } from 'react';

/** Everything that runs and plans show as a picture. */
const GLYPHS = {
  alert: 'alert-circle-outline',
  question: 'comment-question-outline',
  bot: 'robot-outline',
  handoff: 'swap-horizontal',
  tool: 'wrench-outline',
  file: 'file-document-outline',
  sparkles: 'creation-outline',
  folder: 'folder-open-outline',
  command: 'console',
  edit: 'file-edit-outline',
  approval: 'shield-check-outline',
  computer: 'laptop',
  person: 'account-outline',
  again: 'restore',
  unfold: 'chevron-down',
  fold: 'chevron-up',
} as const satisfies Record<string, ComponentProps<typeof MaterialCommunityIcons>['name']>;

export type GlyphName = keyof typeof GLYPHS;

export const Glyph = ({ name, size, ink }: { name: GlyphName; size: number; ink: string }) => (
  <MaterialCommunityIcons name={GLYPHS[name]} size={size} color={ink} />
);
