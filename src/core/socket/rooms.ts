import { useEffect } from 'react';
import type { ClientEvent } from '@/contracts/realtime';
import { enterRoom, leaveRoom } from './open-rooms';
import { emitClientEvent } from './socket';

/** Joins with the first holder and leaves with the last; a lost connection joins again by itself. */
function holdRoom(key: string, join: ClientEvent, leave: ClientEvent): () => void {
  if (enterRoom(key, join)) emitClientEvent(join);
  return () => {
    if (leaveRoom(key)) emitClientEvent(leave);
  };
}

/** Receives the events of a conversation until the returned function is called. */
export const holdConversation = (conversationId: string): (() => void) =>
  holdRoom(
    `conversation:${conversationId}`,
    { type: 'conversation.join', conversationId },
    { type: 'conversation.leave', conversationId },
  );

/** Receives the events of a meeting until the returned function is called. */
export const holdMeeting = (meetingId: string): (() => void) =>
  holdRoom(`meeting:${meetingId}`, { type: 'meeting.join', meetingId }, { type: 'meeting.leave', meetingId });

/** Holds the conversation's room while the screen is there. */
export function useConversationRoom(conversationId: string | null | undefined): void {
  useEffect(() => (conversationId ? holdConversation(conversationId) : undefined), [conversationId]);
}

/** Holds the meeting's room while the screen is there. */
export function useMeetingRoom(meetingId: string | null | undefined): void {
  useEffect(() => (meetingId ? holdMeeting(meetingId) : undefined), [meetingId]);
}
