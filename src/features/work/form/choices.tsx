import { Pressable, StyleSheet, View } from 'react-native';
import { color, HIT, radius, shadow, space, Text, type TextTone } from '@/ui';

type Option<Value extends string> = { value: Value; label: string };

export type ChoiceProps<Value extends string> = {
  options: readonly Option<Value>[];
  value: Value;
  /** Hears of every press, also on what is chosen already. */
  onChange: (value: Value) => void;
};

type RaisedProps<Value extends string> = ChoiceProps<Value> & {
  role: 'radio' | 'tab';
  selectedTone: TextTone;
  label?: string;
};

/** Equal shares of the whole width, the chosen one raised. */
function Raised<Value extends string>(props: RaisedProps<Value>) {
  const { options, value, onChange, role, selectedTone, label } = props;
  return (
    <View role={role === 'tab' ? 'tablist' : 'radiogroup'} aria-label={label} style={styles.track}>
      {options.map((option) => {
        const selected = option.value === value;
        return (
          <Pressable
            key={option.value}
            role={role}
            aria-selected={role === 'tab' ? selected : undefined}
            aria-checked={role === 'radio' ? selected : undefined}
            onPress={() => onChange(option.value)}
            style={[styles.segment, selected && styles.raised]}
          >
            <Text variant="bodyStrong" tone={selected ? selectedTone : 'secondary'} numberOfLines={1}>
              {option.label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

/** One of a few values; the label names the group to a screen reader. */
export const Segmented = <Value extends string>(props: ChoiceProps<Value> & { label: string }) => (
  <Raised {...props} role="radio" selectedTone="brand" />
);

/** Which of a few views shows below. */
export const Tabs = <Value extends string>(props: ChoiceProps<Value>) => (
  <Raised {...props} role="tab" selectedTone="primary" />
);

/** One of a few values in boxes, below what it is about. */
export function ChoiceRow<Value extends string>({
  label,
  options,
  value,
  onChange,
}: ChoiceProps<Value> & { label: string }) {
  return (
    <View style={styles.group}>
      <Text variant="label" tone="secondary">
        {label}
      </Text>
      <View role="radiogroup" aria-label={label} style={styles.boxes}>
        {options.map((option) => {
          const selected = option.value === value;
          return (
            <Pressable
              key={option.value}
              role="radio"
              aria-checked={selected}
              onPress={() => onChange(option.value)}
              style={[styles.box, selected && styles.chosen]}
            >
              <Text tone={selected ? 'brand' : 'secondary'} style={styles.boxLabel}>
                {option.label}
              </Text>
            </Pressable>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  // The rim shows where the choice ends, on a white card as on the page, which is as grey as the track.
  track: {
    flexDirection: 'row',
    padding: 2,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: color.border,
    borderRadius: radius.control,
    backgroundColor: color.bgMuted,
  },
  segment: {
    flex: 1,
    minHeight: HIT - 6,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space.xs,
    borderRadius: radius.control - 2,
  },
  raised: { backgroundColor: color.surface, ...shadow.card },
  group: { gap: space.s },
  boxes: { flexDirection: 'row', gap: space.m },
  box: {
    flex: 1,
    minHeight: HIT,
    alignItems: 'center',
    justifyContent: 'center',
    padding: space.xs,
    borderWidth: 1,
    borderColor: color.border,
    borderRadius: radius.control,
    backgroundColor: color.surface,
  },
  chosen: { borderColor: color.brand, backgroundColor: color.brandSoft },
  boxLabel: { textAlign: 'center' },
});
