import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet } from 'react-native';
import { color, space, Text } from '@/ui';

export type ListButtonProps = {
  label: string;
  value: string | null;
  /** Shown as long as there is no value. */
  placeholder?: string;
  disabled?: boolean;
  onPress: () => void;
};

/** A value that is chosen from a list on a page of its own. */
export function ListButton({ label, value, placeholder = '', disabled = false, onPress }: ListButtonProps) {
  const text = value ?? placeholder;
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-valuetext={text}
      disabled={disabled}
      hitSlop={8}
      onPress={onPress}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
    >
      <Text tone={value && !disabled ? 'primary' : 'tertiary'} numberOfLines={2} style={styles.text}>
        {text}
      </Text>
      {!disabled && <Ionicons name="chevron-forward" size={16} color={color.textTertiary} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: { flexDirection: 'row', alignItems: 'center', maxWidth: '100%', minHeight: 32, gap: space.xs },
  pressed: { opacity: 0.6 },
  text: { flexShrink: 1, textAlign: 'right' },
});
