import { type TrackReference, useParticipants, useTracks } from '@livekit/components-react';
import { Track } from 'livekit-client';
import { useMeetingCall } from '@/core/busy/meeting-call';
import type { RoomParticipant } from './room-rules';

type RoomPerson = RoomParticipant & { isSpeaking: boolean };

/** Everybody in the room above as they are right now, the user first. */
export function useRoomPeople(): RoomPerson[] {
  const { status, others, muted } = useMeetingCall();
  const people = useParticipants()
    // The user has no identity before the room has let them in.
    .filter(({ identity }) => identity !== '')
    .map(({ identity, name, attributes, metadata, isLocal, isMicrophoneEnabled, isSpeaking }) => ({
      ...{ identity, name, attributes, metadata, isLocal, isMicrophoneEnabled, isSpeaking },
    }));
  if (status !== 'rejoining') return people;
  // Without a line the room knows only the user, though most of the others will still be there.
  const known = people.map((one) => ({ ...one, isSpeaking: false, isMicrophoneEnabled: !muted }));
  const gone = others.filter((id) => !people.some(({ identity }) => identity === id));
  return [...known, ...gone.map((identity) => ({ identity, isSpeaking: false }))];
}

export type SharedScreen = TrackReference;

/** The first screen that somebody in the room above shares with this device. */
export const useSharedScreen = (): SharedScreen | null =>
  useTracks([Track.Source.ScreenShare], { onlySubscribed: true })[0] ?? null;
