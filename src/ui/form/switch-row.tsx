import { StyleSheet, View } from 'react-native';
import { Switch, space, Text } from '@/ui';
import type { SwitchProps } from '../switch';
import { type RowPlace, rowFrames } from './row-frames';

const TITLES = { form: 'body', settings: 'listTitle', spaceSettings: 'bodyStrong' } as const;

export type SwitchRowProps = SwitchProps & {
  place?: RowPlace;
};

/** Something that is on or off. Only the switch itself takes a press. */
export function SwitchRow({ place = 'form', ...control }: SwitchRowProps) {
  return (
    <View style={rowFrames[place]}>
      {/* The switch says it all. */}
      <View aria-hidden style={[styles.text, place === 'form' && styles.padded]}>
        <Text variant={TITLES[place]}>{control.label}</Text>
        {control.description ? (
          <Text variant="label" tone="tertiary">
            {control.description}
          </Text>
        ) : null}
      </View>
      <Switch {...control} />
    </View>
  );
}

const styles = StyleSheet.create({ text: { flex: 1, gap: space.xxs }, padded: { paddingVertical: space.s } });
