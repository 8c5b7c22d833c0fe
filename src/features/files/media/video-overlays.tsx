import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { radius, space, Text, videoColor } from '@/ui';
import { formatClipTime } from './clip-frame';

const CIRCLE = 56;

/** In the middle of the picture: what a tap does, or that one has to wait. */
export function CentreCircle({ icon }: { icon: ComponentProps<typeof Ionicons>['name'] | 'wait' }) {
  return (
    <View style={styles.centre}>
      <View style={styles.circle}>
        {icon === 'wait' ? (
          <ActivityIndicator color={videoColor.ink} />
        ) : (
          <Ionicons name={icon} size={28} color={videoColor.ink} />
        )}
      </View>
    </View>
  );
}

/** How long the video is; nothing while that isn't known. */
export function Length({ seconds }: { seconds: number }) {
  if (seconds <= 0) return null;
  return (
    <View style={styles.length}>
      <Text variant="label" tone="inverse" style={styles.digits}>
        {formatClipTime(seconds)}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  centre: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  circle: {
    width: CIRCLE,
    height: CIRCLE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: CIRCLE / 2,
    backgroundColor: videoColor.glass,
  },
  length: {
    position: 'absolute',
    right: space.m,
    bottom: space.m,
    paddingHorizontal: space.m,
    borderRadius: radius.pill,
    backgroundColor: videoColor.glass,
    pointerEvents: 'none',
  },
  digits: { fontVariant: ['tabular-nums'] },
});
