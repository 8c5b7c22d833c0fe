import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import type { ComponentProps } from 'react';
import type { RowAction } from './list-rules';

const ICONS = {
  pin: 'pin-outline',
  unpin: 'pin-off-outline',
  read: 'check-all',
  rename: 'pencil-outline',
  archive: 'archive-outline',
  unarchive: 'archive-arrow-up-outline',
  delete: 'trash-can-outline',
} as const satisfies Record<RowAction['key'], ComponentProps<typeof MaterialCommunityIcons>['name']>;

export function RowActionIcon({ action, color }: { action: RowAction['key']; color: string }) {
  return <MaterialCommunityIcons name={ICONS[action]} size={20} color={color} />;
}
