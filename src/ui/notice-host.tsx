import { useEffect, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getAppActivity, onAppActivity } from '@/platform/app-state';
import { useBanner } from './banner';
import { BannerCard } from './banner-card';
import { useNoticesInFront } from './notice-hosts';
import { Text } from './text';
import { toastTime, useToast } from './toast';
import { color, radius, shadow, space } from './tokens';

const SHOWN_FOR = 3200;
/** In a sheet, what went wrong stands among much to read. */
const SHEET_ERROR_SHOWN_FOR = 5000;

/** The page of an enterprise's own app may say what it likes. */
const MOST_LINES = 8;

type NoticeHostProps = {
  /**
   * The root lies behind all others, and has its notices below whatever else comes down from the upper edge. A sheet leaves
   * the top of the screen free by itself.
   */
  layer?: 'root' | 'window' | 'sheet';
};

/** Draws the current banner and toast; mounted at the root, and in whatever covers that: only the one in front shows them. */
export function NoticeHost({ layer = 'window' }: NoticeHostProps) {
  const { top } = useSafeAreaInsets();
  const { shown } = useBanner();
  const isSheet = layer === 'sheet';
  const isInFront = useNoticesInFront(layer === 'root');
  // A screen reader says only what comes while somebody is there.
  const activity = useSyncExternalStore(onAppActivity, getAppActivity);
  if (!isInFront || activity === 'background') return null;
  return (
    <View style={[styles.notices, layer !== 'root' && [styles.floating, { top: space.m + (isSheet ? 0 : top) }]]}>
      {shown && <BannerCard key={shown.id} banner={shown} />}
      <Toast errorShownFor={isSheet ? SHEET_ERROR_SHOWN_FOR : SHOWN_FOR} />
    </View>
  );
}

function Toast({ errorShownFor }: { errorShownFor: number }) {
  const { message, tone } = useToast();
  const time = tone === 'error' ? errorShownFor : SHOWN_FOR;
  useEffect(() => {
    if (message) toastTime.begin(time);
  }, [message, time]);
  if (!message) return null;
  return (
    <View aria-live="assertive" style={styles.toast}>
      <View testID="toast" style={[styles.box, tone === 'error' && styles.error, tone === 'success' && styles.success]}>
        <Text tone="inverse" numberOfLines={MOST_LINES}>
          {message}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  notices: { gap: space.m, pointerEvents: 'box-none' },
  floating: { position: 'absolute', left: space.gutter, right: space.gutter, zIndex: 1000 },
  toast: { alignItems: 'center', pointerEvents: 'none' },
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
