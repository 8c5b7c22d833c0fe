import { type ReactNode, useEffect, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { color, HIT, IconButton, radius, shadow, space, Text } from '@/ui';

export type PillAction = {
  key: string;
  icon: ReactNode;
  /** Read out in place of the icon. */
  label: string;
  disabled?: boolean;
  onPress: () => void;
};

type FloatingPillProps = {
  label: string;
  /** Shows the dot red: something is going on, not only about to. */
  live: boolean;
  accessibilityLabel: string;
  onPress: () => void;
  /** Shown for a while after a long press. */
  actions: readonly PillAction[];
};

const ACTIONS_MS = 4000;
const ABOVE_BOTTOM = 60;

/** Stands for a call or a recording while its own screen isn't showing, and leads back to it. */
export function FloatingPill({ label, live, accessibilityLabel, onPress, actions }: FloatingPillProps) {
  const { bottom } = useSafeAreaInsets();
  const [expanded, setExpanded] = useState(false);

  useEffect(() => {
    if (!expanded) return;
    const timer = setTimeout(() => setExpanded(false), ACTIONS_MS);
    return () => clearTimeout(timer);
  }, [expanded]);

  return (
    <View style={[styles.layer, { bottom: bottom + ABOVE_BOTTOM }]}>
      <View style={styles.pill}>
        {expanded && actions.length > 0 && (
          <View style={styles.actions}>
            {actions.map(({ key, ...action }) => (
              <IconButton key={key} {...action} />
            ))}
          </View>
        )}
        <Pressable
          role="button"
          aria-label={accessibilityLabel}
          onPress={onPress}
          onLongPress={() => setExpanded(true)}
          delayLongPress={500}
          style={({ pressed }) => [styles.main, pressed && styles.pressed]}
        >
          <View style={[styles.dot, live && styles.live]} />
          <Text variant="bodyStrong" tone="inverse" numberOfLines={1} aria-live="polite" style={styles.label}>
            {label}
          </Text>
        </Pressable>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {
    position: 'absolute',
    left: space.gutter,
    right: space.gutter,
    zIndex: 900,
    alignItems: 'flex-end',
    pointerEvents: 'box-none',
  },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    maxWidth: '100%',
    borderRadius: radius.pill,
    backgroundColor: color.textPrimary,
    ...shadow.menu,
  },
  actions: {
    flexDirection: 'row',
    borderRightWidth: StyleSheet.hairlineWidth,
    borderRightColor: color.textSecondary,
  },
  main: {
    flexDirection: 'row',
    alignItems: 'center',
    flexShrink: 1,
    gap: space.m,
    minHeight: HIT,
    paddingHorizontal: space.xl,
  },
  pressed: { opacity: 0.8 },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: color.textTertiary },
  live: { backgroundColor: color.danger },
  label: { flexShrink: 1, fontVariant: ['tabular-nums'] },
});
