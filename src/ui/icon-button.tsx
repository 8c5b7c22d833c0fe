import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Pressable, type PressableProps } from './pressable';
import { color, HIT, radius } from './tokens';

export type IconButtonProps = Omit<PressableProps, 'children' | 'style'> & {
  icon: ReactNode;
  /** Read out in place of the icon. */
  label: string;
  /** Puts a red dot over the icon. */
  badge?: boolean;
};

export function IconButton({ icon, label, badge = false, ...rest }: IconButtonProps) {
  return (
    <Pressable
      role="button"
      hitSlop={4}
      {...rest}
      aria-label={label}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
    >
      <View>
        {icon}
        {badge && <View style={styles.badge} />}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    width: HIT,
    height: HIT,
    borderRadius: HIT / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { backgroundColor: color.bgHover },
  badge: {
    position: 'absolute',
    top: -1,
    right: -2,
    width: 8,
    height: 8,
    borderRadius: radius.pill,
    borderWidth: 1.5,
    borderColor: color.surface,
    backgroundColor: color.unread,
  },
});
