import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { create } from 'zustand';
import { Text } from './text';
import { beginTime, useToast } from './toast';
import { color, radius, shadow, space } from './tokens';

const SHOWN_FOR = 3200;
/** In a sheet, what went wrong stands among much to read. */
const SHEET_ERROR_SHOWN_FOR = 5000;

/** The page of an enterprise's own app may say what it likes. */
const MOST_LINES = 8;

type ToastHostProps = {
  /**
   * The root lies behind all others, and has the toast below whatever else comes down from the upper edge. A sheet leaves
   * the top of the screen free by itself.
   */
  layer?: 'root' | 'window' | 'sheet';
};

/** Draws the current toast; mounted at the root, and in whatever covers that: only the one in front shows it. */
export function ToastHost({ layer = 'window' }: ToastHostProps) {
  const { message, tone } = useToast();
  const { top } = useSafeAreaInsets();
  const isInFront = useIsInFront(layer === 'root');
  const isSheet = layer === 'sheet';
  const time = isSheet && tone === 'error' ? SHEET_ERROR_SHOWN_FOR : SHOWN_FOR;

  useEffect(() => {
    if (message && isInFront) beginTime(time);
  }, [message, isInFront, time]);

  if (!message || !isInFront) return null;
  return (
    <View
      aria-live="assertive"
      style={[styles.overlay, layer !== 'root' && [styles.floating, { top: space.m + (isSheet ? 0 : top) }]]}
    >
      <View testID="toast" style={[styles.box, tone === 'error' && styles.error, tone === 'success' && styles.success]}>
        <Text tone="inverse" numberOfLines={MOST_LINES}>
          {message}
        </Text>
      </View>
    </View>
  );
}

/** The hosts that there are, from back to front. */
const useHosts = create<readonly symbol[]>(() => []);

function useIsInFront(isRoot: boolean): boolean {
  const [host] = useState(() => Symbol());
  useEffect(() => {
    // What covers the root may be there before it.
    useHosts.setState((others) => (isRoot ? [host, ...others] : [...others, host]), true);
    return () => useHosts.setState((hosts) => hosts.filter((one) => one !== host), true);
  }, [host, isRoot]);
  return useHosts((hosts) => hosts.at(-1) === host);
}

const styles = StyleSheet.create({
  overlay: { alignItems: 'center', pointerEvents: 'none' },
  floating: { position: 'absolute', left: space.xl, right: space.xl, zIndex: 1000 },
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
