import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Text } from './text';
import { type ToastTone, useToast } from './toast';
import { color, radius, shadow, space } from './tokens';

const SHOWN_FOR = 3200;

/** Draws the current toast; mounted at the root, and in a full-screen window that would cover that one. */
export function ToastHost() {
  const { message, tone, hide } = useToast();
  const { top } = useSafeAreaInsets();

  useEffect(() => {
    if (!message) return;
    const timer = setTimeout(hide, SHOWN_FOR);
    return () => clearTimeout(timer);
  }, [message, hide]);

  return message ? <ToastBox message={message} tone={tone} top={top + space.m} /> : null;
}

type ToastBoxProps = { message: string; tone: ToastTone; top: number };

export function ToastBox({ message, tone, top }: ToastBoxProps) {
  return (
    <View aria-live="assertive" style={[styles.overlay, { top }]}>
      <View testID="toast" style={[styles.box, tone === 'error' && styles.error, tone === 'success' && styles.success]}>
        <Text tone="inverse">{message}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  overlay: {
    position: 'absolute',
    left: space.xl,
    right: space.xl,
    zIndex: 1000,
    alignItems: 'center',
    pointerEvents: 'none',
  },
  box: {
    maxWidth: '100%',
    paddingHorizontal: space.xl,
    paddingVertical: 10,
    borderRadius: radius.card,
    backgroundColor: '#2A2730',
    ...shadow.menu,
  },
  error: { backgroundColor: color.danger },
  success: { backgroundColor: color.successInk },
});
