import { type NativeStackNavigationOptions, useIsFocused } from 'expo-router';
import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import { color, NoticeHost, space, Text } from '@/ui';

type SheetFrameProps = { options: NativeStackNavigationOptions; children: ReactElement };

/**
 * Wraps every screen of a stack: those that are form sheets get neither a grab handle nor a header from Android, and they
 * cover the toasts of the root.
 */
export function SheetFrame({ options, children }: SheetFrameProps) {
  if (options.presentation !== 'formSheet') return children;
  return (
    <View style={styles.sheet}>
      {options.headerShown ? (
        <Text variant="navTitle" role="heading" numberOfLines={1} style={styles.title}>
          {options.title}
        </Text>
      ) : null}
      <View style={styles.sheet}>{children}</View>
      <View style={styles.handle} />
      <Toasts />
    </View>
  );
}

/** Of several sheets only the one in use tells. */
const Toasts = () => useIsFocused() && <NoticeHost layer="sheet" />;

const styles = StyleSheet.create({
  sheet: { flex: 1 },
  title: { paddingTop: space.xl, paddingBottom: space.m, paddingHorizontal: space.gutter, textAlign: 'center' },
  // Above the content, which leaves it the room that the system's own would take.
  handle: {
    position: 'absolute',
    top: 5,
    alignSelf: 'center',
    width: 36,
    height: 5,
    borderRadius: 3,
    backgroundColor: color.borderStrong,
    pointerEvents: 'none',
  },
});
