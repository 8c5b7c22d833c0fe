import { Image } from 'expo-image';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { device } from '@/platform/device';

/** Android draws no picture beyond a certain size, and the library keeps below that only since this version. */
export const canBeSharp = Number(device.apiLevel) >= 29;

type SharpPictureProps = { source: { uri: string; cacheKey: string }; ratio: number };

/**
 * Covers a contained picture with the same one in all its detail. Android decodes that for the size at which it shows, unless
 * it is to fill its view, which therefore gets the shape of the picture.
 */
export function SharpPicture({ source, ratio }: SharpPictureProps) {
  const [frame, setFrame] = useState(0);
  return (
    <View
      testID="sharp-frame"
      style={styles.frame}
      onLayout={({ nativeEvent: { layout } }) => setFrame(layout.height && layout.width / layout.height)}
    >
      {frame > 0 && (
        <Image
          accessible={false}
          testID="sharp"
          source={source}
          cachePolicy="disk"
          contentFit="fill"
          style={[{ aspectRatio: ratio }, ratio > frame ? styles.asWide : styles.asHigh]}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  asWide: { width: '100%' },
  asHigh: { height: '100%' },
});
