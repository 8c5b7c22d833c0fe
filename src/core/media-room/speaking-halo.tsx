import { RoomContext, useIsSpeaking, useParticipants } from '@livekit/components-react';
import type { Participant, Room } from 'livekit-client';
import { type ReactNode, useEffect, useState } from 'react';
import { Animated, StyleSheet } from 'react-native';
import type { MediaRoom } from '@/core/busy/call-media';
import { callColor } from '@/ui';

/** How far it stands out around a face. */
export const HALO_RIM = 8;

/** Gives a call's room to what shows its people and pictures. */
export const RoomProvider = ({ room, children }: { room: MediaRoom | null; children: ReactNode }) => (
  <RoomContext.Provider value={(room as Room | null) ?? undefined}>{children}</RoomContext.Provider>
);

type SpeakingHaloProps = {
  /** The employee's id. */
  identity: string;
  /** That of the face in front of it. */
  size: number;
};

/** Glows behind a face while that person speaks. Needs a room above it. */
export function SpeakingHalo({ identity, size }: SpeakingHaloProps) {
  const participant = useParticipants().find((one) => one.identity === identity);
  return participant ? <Halo participant={participant} size={size} /> : null;
}

function Halo({ participant, size }: { participant: Participant; size: number }) {
  const isSpeaking = useIsSpeaking(participant);
  const [glow] = useState(() => new Animated.Value(0));

  useEffect(() => {
    Animated.timing(glow, { toValue: isSpeaking ? 1 : 0, duration: 180, useNativeDriver: true }).start();
  }, [glow, isSpeaking]);

  const full = size + 2 * HALO_RIM;
  const scale = glow.interpolate({ inputRange: [0, 1], outputRange: [0.96, 1] });
  return (
    <Animated.View
      testID={isSpeaking ? 'speaking' : undefined}
      style={[
        styles.halo,
        { width: full, height: full, borderRadius: full / 2, top: -HALO_RIM, left: -HALO_RIM },
        { opacity: glow, transform: [{ scale }] },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  halo: { position: 'absolute', borderWidth: 3, borderColor: callColor.text, pointerEvents: 'none' },
});
