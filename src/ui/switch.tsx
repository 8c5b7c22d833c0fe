import { Switch as NativeSwitch, StyleSheet } from 'react-native';
import { color } from './tokens';

export type SwitchProps = {
  /** Read out with the switch. */
  label: string;
  /** What it means, read out after that. */
  description?: string | null;
  value: boolean;
  onChange: (value: boolean) => void;
  disabled?: boolean;
};

// The browser's switch has a thumb colour of its own for "on", unknown to the phone's types.
const browserOnly = { activeThumbColor: color.surface };

/** The system's switch in the kit's colours. */
export function Switch({ label, description, value, onChange, disabled }: SwitchProps) {
  return (
    <NativeSwitch
      {...browserOnly}
      accessibilityLabel={label}
      accessibilityHint={description ?? undefined}
      value={value}
      onValueChange={onChange}
      disabled={disabled}
      trackColor={{ true: color.brand, false: color.borderStrong }}
      thumbColor={color.surface}
      // Colours of our own would hide that the system's switch is off limits.
      style={disabled && styles.disabled}
    />
  );
}

const styles = StyleSheet.create({ disabled: { opacity: 0.45 } });
