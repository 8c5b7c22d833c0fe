import { StyleSheet, View } from 'react-native';
import { Pill, type PillTone, space, Text } from '@/ui';

export type DetailHeadProps = {
  /** What kind of thing it is, or where it belongs. */
  eyebrow?: string | null;
  title: string;
  pills?: readonly { key: string; label: string; tone: PillTone }[];
  meta?: string | null;
};

/** Names the object that a sheet shows, with its state. */
export function DetailHead({ eyebrow, title, pills = [], meta }: DetailHeadProps) {
  return (
    <View style={styles.head}>
      {eyebrow ? (
        <Text variant="label" tone="tertiary">
          {eyebrow}
        </Text>
      ) : null}
      <Text variant="dialogTitle" role="heading" selectable>
        {title}
      </Text>
      {(pills.length > 0 || meta) && (
        <View style={styles.state}>
          {pills.map(({ key, label, tone }) => (
            <Pill key={key} label={label} tone={tone} />
          ))}
          {meta ? (
            <Text variant="label" tone="tertiary">
              {meta}
            </Text>
          ) : null}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { gap: space.xs },
  state: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.m, paddingTop: space.xs },
});
