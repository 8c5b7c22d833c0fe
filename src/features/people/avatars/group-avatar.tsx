import { StyleSheet, View } from 'react-native';
import type { ConversationDto } from '@/contracts/conversations';
import { color, Text } from '@/ui';
import { groupInitials } from '../initials';
import { circle, SIZE, shapes } from './avatar-shape';
import { PersonAvatar } from './person-avatar';

type GroupAvatarProps = { title: string; members?: ConversationDto['memberPreview']; size?: number };

/** Two or three members of a group, or else the beginning of its name. */
export function GroupAvatar({ title, members = [], size = SIZE }: GroupAvatarProps) {
  const shown = members.slice(0, 3);
  return (
    <View style={[shapes.clip, styles.group, circle(size)]}>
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
        shapes.centred,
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

const styles = StyleSheet.create({
  group: { backgroundColor: color.accentSurface },
  dot: {
    position: 'absolute',
    overflow: 'hidden',
    borderWidth: 2,
    borderColor: color.accentSurface,
    backgroundColor: color.accentSurface,
  },
});
