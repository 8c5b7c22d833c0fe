import { Image } from 'expo-image';
import { StyleSheet } from 'react-native';

/** The product's mark. Screen readers pass over it: its name stands beside it. */
export function BrandMark() {
  const mark = require('../../assets/images/velmora-mark.png');
  return <Image source={mark} style={styles.mark} contentFit="contain" accessible={false} />;
}

const styles = StyleSheet.create({ mark: { width: 72, height: 72 } });
