import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { CallPartyDto } from '@/contracts/calls';
import { HALO_RIM, SpeakingHalo } from '@/core/media-room/speaking-halo';
import { PersonAvatar } from '@/features/people/avatars/person-avatar';
import { callColor, space, type, useTextWidth } from '@/ui';
import { faceStack } from '../rules/group-rules';
import { CallText } from './call-text';

const PLACES = 8;
/** The first at which all faces fit; below the last one they scroll. */
const SIZES = [68, 56, 44] as const;
const COLUMN_GAP = space.l;
/** Leaves the halo of whoever speaks clear of the name. */
const NAME_GAP = HALO_RIM + space.xs;

const cellWidthOf = (size: number) => size + 2 * HALO_RIM;
const rowGapOf = (size: number) => Math.round(size / 3);

function heightOf(size: number, count: number, width: number, nameHeight: number): number {
  const columns = Math.max(1, Math.floor((width + COLUMN_GAP) / (cellWidthOf(size) + COLUMN_GAP)));
  const rows = Math.ceil(count / columns);
  return 2 * HALO_RIM + rows * (size + NAME_GAP + nameHeight) + (rows - 1) * rowGapOf(size);
}

/** The people of a group's call, as large as there is room for. */
export function FaceGrid({ faces, speaking }: { faces: readonly CallPartyDto[]; speaking: boolean }) {
  // Until it is known, there is room for all: few faces then never jump.
  const [{ width, height }, setBox] = useState({ width: 0, height: Number.POSITIVE_INFINITY });
  const nameHeight = useTextWidth(type.label.lineHeight);
  const { shown, more } = faceStack(faces, PLACES);
  const count = Math.min(faces.length, PLACES);
  const size = SIZES.find((one) => heightOf(one, count, width, nameHeight) <= height) ?? SIZES.at(-1)!;
  const cell = [styles.cell, { width: cellWidthOf(size) }];
  const others = `+${more}`;
  return (
    <ScrollView
      onLayout={({ nativeEvent }) => setBox(nativeEvent.layout)}
      contentContainerStyle={[styles.grid, { rowGap: rowGapOf(size) }]}
    >
      {shown.map(({ employeeId, name }) => (
        <View key={employeeId} style={cell}>
          <View style={{ width: size, height: size }}>
            {speaking && <SpeakingHalo identity={employeeId} size={size} />}
            <PersonAvatar employeeId={employeeId} name={name} size={size} />
          </View>
          <CallText variant="label" tone="secondary" numberOfLines={1} style={styles.name}>
            {name}
          </CallText>
        </View>
      ))}
      {more > 0 && (
        <View style={cell}>
          <View style={[styles.more, { width: size, height: size, borderRadius: size / 2 }]}>
            <CallText variant="listTitle">{others}</CallText>
          </View>
        </View>
      )}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  grid: {
    flexGrow: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignContent: 'center',
    justifyContent: 'center',
    columnGap: COLUMN_GAP,
    paddingVertical: HALO_RIM,
  },
  cell: { alignItems: 'center', gap: NAME_GAP },
  name: { maxWidth: '100%', textAlign: 'center' },
  more: { alignItems: 'center', justifyContent: 'center', backgroundColor: callColor.control },
});
