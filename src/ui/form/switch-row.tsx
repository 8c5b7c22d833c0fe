import { StyleSheet, View } from 'react-native';
import { Switch, space, Text } from '@/ui';
import type { SwitchProps } from '../switch';
import { type RowPlace, rowFrames } from './row-frames';

const TITLES = { form: 'body', settings: 'listTitle', spaceSettings: 'bodyStrong' } as const;

export type SwitchRowProps = SwitchProps & {
  description?: string | null;
  place?: RowPlace;
};

/** Something that is on or off. Only the switch itself takes a press. */
export function SwitchRow({ description, place = 'form', ...control }: SwitchRowProps) {
  return (
    <View style={rowFrames[place]}>
      <View style={[styles.text, place === 'form' && styles.padded]}>
        <Text variant={TITLES[place]}>{control.label}</Text>
        {description ? (
          <Text variant="label" tone="tertiary">
            {description}
          </Text>
        ) : null}
      </View>
      <Switch {...control} />
    </View>
  );
}

const styles = StyleSheet.create({ text: { flex: 1, gap: space.xxs }, padded: { paddingVertical: space.s } });
