import { StyleSheet, View } from 'react-native';
import Svg, { Ellipse, LinearGradient, RadialGradient, Rect, Stop } from 'react-native-svg';
import { callColor } from '@/ui';

/** Night, with a glow behind the face. */
export const CallBackground = () => (
  <View style={styles.fill}>
    <Svg width="100%" height="100%">
      <LinearGradient id="night" x1="0" y1="0" x2="0" y2="1">
        <Stop offset="0" stopColor={callColor.backgroundTop} />
        <Stop offset="1" stopColor={callColor.backgroundBottom} />
      </LinearGradient>
      <RadialGradient id="glow">
        <Stop offset="0" stopColor={callColor.glow} stopOpacity={0.42} />
        <Stop offset="1" stopColor={callColor.glow} stopOpacity={0} />
      </RadialGradient>
      <Rect width="100%" height="100%" fill="url(#night)" />
      <Ellipse cx="50%" cy="30%" rx="75%" ry="38%" fill="url(#glow)" />
    </Svg>
  </View>
);

const styles = StyleSheet.create({ fill: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
