import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import type { PhoneCallState } from '@/core/busy/phone-call';
import { SpeakingHalo } from '@/core/media-room/speaking-halo';
import { PersonAvatar } from '@/features/people/avatars/person-avatar';
import { callColor } from '@/ui';

type FaceProps = { call: PhoneCallState; size: number; ringing?: boolean };

/** The other one, with rings around while a phone rings, and a halo while they speak. */
export function Face({ call: { peer, room, phase }, size, ringing = false }: FaceProps) {
  const isTalking = phase === 'connected' || phase === 'reconnecting';
  return (
    <View style={{ width: size, height: size }}>
      {ringing && <Rings size={size} />}
      {peer && room && isTalking && <SpeakingHalo identity={peer.employeeId} size={size} />}
      <PersonAvatar employeeId={peer?.employeeId} name={peer?.name ?? ''} size={size} />
    </View>
  );
}

const PULSE_MS = 2400;

function Rings({ size }: { size: number }) {
  const [time] = useState(() => new Animated.Value(0));

  useEffect(() => {
    const easing = Easing.out(Easing.quad);
    const pulse = Animated.loop(
      Animated.timing(time, { toValue: 1, duration: PULSE_MS, easing, useNativeDriver: true }),
    );
    pulse.start();
    return () => pulse.stop();
  }, [time]);

  // The second ring is half a pulse ahead, and begins anew in the middle.
  const middle = [0, 0.499, 0.5, 1];
  const rings = [
    { inputRange: [0, 1], progress: [0, 1] },
    { inputRange: middle, progress: [0.5, 1, 0, 0.5] },
  ];
  return rings.map(({ inputRange, progress }, index) => {
    const follow = (value: (progress: number) => number) =>
      time.interpolate({ inputRange, outputRange: progress.map(value) });
    const opacity = follow((share) => 0.55 * (1 - share));
    const transform = [{ scale: follow((share) => 1 + 0.75 * share) }];
    return <Animated.View key={index} style={[styles.ring, { borderRadius: size / 2, opacity, transform }]} />;
  });
}

const styles = StyleSheet.create({
  ring: {
    ...StyleSheet.absoluteFill,
    borderWidth: 2,
    borderColor: callColor.glow,
    backgroundColor: callColor.panel,
    pointerEvents: 'none',
  },
});
