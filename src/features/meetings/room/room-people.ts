import { type TrackReference, useParticipants, useTracks } from '@livekit/components-react';
import { Track } from 'livekit-client';

/** Everybody in the room above as they are right now, the user first. */
export const useRoomPeople = () =>
  useParticipants()
    // The user has no identity before the room has let them in.
    .filter(({ identity }) => identity !== '')
    .map(({ identity, name, attributes, metadata, isLocal, isMicrophoneEnabled, isSpeaking }) => ({
      ...{ identity, name, attributes, metadata, isLocal, isMicrophoneEnabled, isSpeaking },
    }));

export type SharedScreen = TrackReference;

/** The first screen that somebody in the room above shares with this device. */
export const useSharedScreen = (): SharedScreen | null =>
  useTracks([Track.Source.ScreenShare], { onlySubscribed: true })[0] ?? null;
