import type { AvatarIcon } from '@/contracts/people';
import { color } from '@/ui';
import { useWorkerMark } from '../avatars.data';
import { IconTile, type IconTileProps } from './icon-tile';

const WORKER_ICONS: Record<AvatarIcon, IconTileProps['icon']> = {
  'file-text': 'file-document-outline',
  presentation: 'presentation',
  table: 'table',
  image: 'image-outline',
  video: 'video-outline',
  code: 'code-tags',
  search: 'magnify',
  'pen-line': 'pencil-outline',
  'message-square': 'message-outline',
  mail: 'email-outline',
  calendar: 'calendar-blank-outline',
  'chart-bar': 'chart-bar',
  database: 'database-outline',
  globe: 'earth',
  briefcase: 'briefcase-outline',
  lightbulb: 'lightbulb-outline',
  target: 'target',
  layers: 'layers-outline',
  wand: 'auto-fix',
  sparkles: 'creation-outline',
};

const isKnownIcon = (icon: string): icon is AvatarIcon => Object.hasOwn(WORKER_ICONS, icon);

type WorkerAvatarProps = { workerId: string | null | undefined; name: string; size?: number };

/** The mark of a digital employee. */
export function WorkerAvatar({ workerId, name, size = 36 }: WorkerAvatarProps) {
  const { icon, color: ground } = useWorkerMark(workerId, name);
  const known = WORKER_ICONS[isKnownIcon(icon) ? icon : 'sparkles'];
  return <IconTile icon={known} ink={color.textSecondary} ground={ground} size={size} corner={0.24} share={0.6} />;
}
