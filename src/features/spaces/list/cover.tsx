import { Image } from 'expo-image';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { color, radius } from '@/ui';

/** Drawn by `scripts/make-covers.mjs`. */
const PICTURES = [
  require('../../../../assets/images/covers/cover-0.jpg'),
  require('../../../../assets/images/covers/cover-1.jpg'),
  require('../../../../assets/images/covers/cover-2.jpg'),
  require('../../../../assets/images/covers/cover-3.jpg'),
  require('../../../../assets/images/covers/cover-4.jpg'),
  require('../../../../assets/images/covers/cover-5.jpg'),
  require('../../../../assets/images/covers/cover-6.jpg'),
  require('../../../../assets/images/covers/cover-7.jpg'),
];

/** Any whole number names a picture, a negative one too. */
const coverIndex = (seed: number): number => ((Math.trunc(seed) % PICTURES.length) + PICTURES.length) % PICTURES.length;

/** The picture of a space, as large as its owner says. */
export function Cover({ seed, style }: { seed: number; style?: StyleProp<ViewStyle> }) {
  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants" style={[styles.cover, style]}>
      <Image source={PICTURES[coverIndex(seed)]} contentFit="cover" style={StyleSheet.absoluteFill} />
    </View>
  );
}

const styles = StyleSheet.create({
  cover: { overflow: 'hidden', borderRadius: radius.card, backgroundColor: color.bgMuted },
});
