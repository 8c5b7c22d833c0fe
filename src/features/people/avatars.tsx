import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import { Image } from 'expo-image';
import { type ComponentProps, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Path, Rect } from 'react-native-svg';
import type { ConversationDto } from '@/contracts/conversations';
import type { AvatarIcon } from '@/contracts/people';
import { usePictureSource } from '@/core/http/picture-source';
import { useSession } from '@/core/session/session';
import { useSocketReconnect } from '@/core/socket/socket-hooks';
import { Avatar, color, Text } from '@/ui';
import { assistantPicturePath, personPicturePath, usePersonAvatarFileId, useWorkerMark } from './avatars.data';
import { groupInitials, workTileColor } from './initials';

const SIZE = 48;

const circle = (size: number) => ({ width: size, height: size, borderRadius: size / 2 });

type PersonAvatarProps = {
  employeeId: string | null | undefined;
  /** Null means that there is no photo; left out, it is looked up. */
  fileId?: string | null;
  name: string | null | undefined;
  size?: number;
};

/** A colleague's photo, or the initial of the name. */
export function PersonAvatar(props: PersonAvatarProps) {
  // Most callers know the file. A list of rows is drawn sooner when none of them looks it up.
  if (props.fileId === undefined) return <LookedUpPhoto {...props} />;
  return props.fileId ? <Photo {...props} fileId={props.fileId} /> : <Initial {...props} />;
}

function LookedUpPhoto(props: PersonAvatarProps) {
  const fileId = usePersonAvatarFileId(props.employeeId);
  return fileId ? <Photo {...props} fileId={fileId} /> : <Initial {...props} />;
}

const Initial = ({ name, size = SIZE }: Pick<PersonAvatarProps, 'name' | 'size'>) => <Avatar name={name} size={size} />;

function Photo({ employeeId, fileId, name, size = SIZE }: PersonAvatarProps & { fileId: string }) {
  const source = usePictureSource(personPicturePath(employeeId, fileId), `employee-avatar:${fileId}`);
  const [failed, setFailed] = useState<string | null>(null);
  useSocketReconnect(() => setFailed(null));
  if (!source?.uri || failed === source.uri) return <Initial name={name} size={size} />;
  return (
    <View style={[styles.clip, styles.human, circle(size)]}>
      <Image
        source={source}
        cachePolicy="disk"
        contentFit="cover"
        onError={() => setFailed(source.uri ?? null)}
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}

/** How each assistant's picture loaded last, so that a missing one is asked for once. */
const pictureLoaded = new Map<string, boolean>();

type AssistantAvatarProps = {
  size?: number;
  /** Left out for the user's own assistant; null stands for another one without an id. */
  assistantId?: string | null;
};

/** An assistant's picture, or the assistant's mark. */
export function AssistantAvatar({ size = SIZE, assistantId }: AssistantAvatarProps) {
  const { data: session } = useSession();
  const isOwn = assistantId === undefined || (assistantId !== null && assistantId === session?.assistantId);
  const id = isOwn ? session?.assistantId : assistantId;
  const fileId = isOwn ? session?.assistantAvatarFileId : null;
  // Only of the own assistant is it known beforehand whether there is a picture.
  const path = id && (fileId || !isOwn) ? assistantPicturePath(id, fileId) : null;
  const source = usePictureSource(path, fileId ? `assistant-avatar:${fileId}` : undefined);
  const [outcome, setOutcome] = useState<{ path: string; loaded: boolean } | null>(null);

  const loaded = path === null ? undefined : outcome?.path === path ? outcome.loaded : pictureLoaded.get(path);
  const drawn = path !== null && source !== null && loaded !== false;
  const settle = (result: boolean) => {
    if (path === null) return;
    pictureLoaded.set(path, result);
    setOutcome({ path, loaded: result });
  };
  useSocketReconnect(() => {
    // This one is there, so that only the line can have failed.
    if (fileId && loaded === false) settle(true);
  });

  return (
    <View style={[styles.clip, styles.centred, styles.assistant, circle(size)]}>
      {(!drawn || (!isOwn && !loaded)) && <AssistantMark size={Math.round(0.42 * size)} />}
      {drawn && (
        <Image
          source={source}
          cachePolicy={isOwn ? 'disk' : 'memory'}
          contentFit="cover"
          onLoad={() => settle(true)}
          onError={() => settle(false)}
          style={StyleSheet.absoluteFill}
        />
      )}
    </View>
  );
}

export function AssistantMark({ size = 20, tint = color.textInverse }: { size?: number; tint?: string }) {
  const line = { stroke: tint, strokeWidth: 2, strokeLinecap: 'round', strokeLinejoin: 'round' } as const;
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" fill="none">
      <Rect x={8} y={8} width={8} height={8} rx={2} {...line} />
      <Path d="M12 8V4H8M12 16v4h4M8 12H4M20 12h-4" {...line} />
    </Svg>
  );
}

type GroupAvatarProps = { title: string; members?: ConversationDto['memberPreview']; size?: number };

/** Two or three members of a group, or else the beginning of its name. */
export function GroupAvatar({ title, members = [], size = SIZE }: GroupAvatarProps) {
  const shown = members.slice(0, 3);
  return (
    <View style={[styles.clip, styles.group, circle(size)]}>
      {shown.length < 2 ? (
        <GroupInitials title={title} size={size} />
      ) : (
        shown.map(({ id, name, avatarFileId }, index) => {
          const dot = Math.round((shown.length === 2 ? 0.6 : 0.52) * size);
          return (
            <View key={id} style={[styles.dot, circle(dot), memberPlace(index, shown.length, size, dot)]}>
              <PersonAvatar employeeId={id} fileId={avatarFileId} name={name} size={dot - 4} />
            </View>
          );
        })
      )}
    </View>
  );
}

/** Two stand at opposite corners, three in a triangle on its tip. */
function memberPlace(index: number, count: number, size: number, dot: number) {
  const inset = Math.round(0.06 * size);
  if (index === 0) return { left: inset, top: inset };
  if (count === 2) return { right: inset, bottom: inset };
  return index === 1 ? { right: inset, top: inset } : { left: (size - dot) / 2, bottom: inset / 2 };
}

const INITIAL_GROUNDS = [color.avatarHuman, color.brandSecondarySurface, color.accentSurfaceMuted] as const;

function GroupInitials({ title, size }: { title: string; size: number }) {
  const letters = groupInitials(title);
  const tile = Math.round(0.5 * size);
  const middle = (size - tile) / 2;
  const places = [
    { left: 0.06 * size, top: 0.08 * size },
    { right: 0.06 * size, top: 0.08 * size },
    { left: middle, bottom: 0.04 * size },
  ];
  const text = { fontSize: Math.max(10, Math.round(0.42 * tile)), lineHeight: tile - 4 };
  return letters.map((letter, index) => (
    <View
      key={index}
      style={[
        styles.dot,
        styles.centred,
        circle(tile),
        { backgroundColor: INITIAL_GROUNDS[index] },
        letters.length === 1 ? { left: middle, top: middle } : places[index],
      ]}
    >
      <Text variant="badge" tone="accent" style={text}>
        {letter}
      </Text>
    </View>
  ));
}

/** A square tile with an icon in it. */
type TileProps = { icon: ComponentProps<typeof MaterialCommunityIcons>['name']; ink: string; ground: string } & Record<
  'size' | 'corner' | 'share',
  number
>;

function Tile({ icon, ink, ground, size, corner, share }: TileProps) {
  const shape = { width: size, height: size, borderRadius: Math.round(corner * size), backgroundColor: ground };
  return (
    <View style={[styles.centred, shape]}>
      <MaterialCommunityIcons name={icon} size={Math.round(share * size)} color={ink} />
    </View>
  );
}

export function WorkAvatar({ id, size = SIZE }: { id: string; size?: number }) {
  return (
    <Tile
      icon="cube-outline"
      ink={color.textInverse}
      ground={workTileColor(id)}
      size={size}
      corner={0.28}
      share={0.42}
    />
  );
}

const WORKER_ICONS: Record<AvatarIcon, TileProps['icon']> = {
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
  return <Tile icon={known} ink={color.textSecondary} ground={ground} size={size} corner={0.24} share={0.6} />;
}

type ConversationAvatarProps = {
  conversation: Pick<ConversationDto, 'id' | 'type' | 'memberPreview'> & {
    counterpart?: { id: string; avatarFileId?: string | null } | null;
  };
  title: string;
  size?: number;
};

export function ConversationAvatar({ conversation, title, size = SIZE }: ConversationAvatarProps) {
  const { id, type, counterpart, memberPreview } = conversation;
  if (type === 'assistant') return <AssistantAvatar size={size} />;
  if (type === 'work') return <WorkAvatar id={id} size={size} />;
  if (type !== 'direct') return <GroupAvatar title={title} members={memberPreview} size={size} />;
  return <PersonAvatar employeeId={counterpart?.id} fileId={counterpart?.avatarFileId} name={title} size={size} />;
}

const styles = StyleSheet.create({
  clip: { overflow: 'hidden' },
  centred: { alignItems: 'center', justifyContent: 'center' },
  human: { backgroundColor: color.avatarHuman },
  assistant: { backgroundColor: color.brand },
  group: { backgroundColor: color.accentSurface },
  dot: {
    position: 'absolute',
    overflow: 'hidden',
    borderWidth: 2,
    borderColor: color.accentSurface,
    backgroundColor: color.accentSurface,
  },
});
