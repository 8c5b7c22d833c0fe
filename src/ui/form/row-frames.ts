import { StyleSheet } from 'react-native';
import { color, HIT, space } from '@/ui';

/**
 * The frame of a row with a control at its right, by where it stands: in the panel or card of a form, which keeps its
 * rows off its edges, or on a page of settings, of a person's own or of a space, where it reaches from edge to edge.
 */
export const rowFrames = StyleSheet.create({
  form: { flexDirection: 'row', alignItems: 'center', minHeight: 48, gap: space.l },
  settings: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 52,
    gap: space.l,
    paddingHorizontal: space.gutter,
    paddingVertical: 10,
    backgroundColor: color.surface,
  },
  spaceSettings: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: HIT + space.xs,
    gap: space.m,
    paddingHorizontal: space.l,
    paddingVertical: space.m,
  },
});

export type RowPlace = keyof typeof rowFrames;
