import { color } from '@/ui';
import { workTileColor } from '../initials';
import { SIZE } from './avatar-shape';
import { IconTile } from './icon-tile';

/** The mark of a conversation about some work. */
export function WorkAvatar({ id, size = SIZE }: { id: string; size?: number }) {
  return (
    <IconTile
      icon="cube-outline"
      ink={color.textInverse}
      ground={workTileColor(id)}
      size={size}
      corner={0.28}
      share={0.42}
    />
  );
}
