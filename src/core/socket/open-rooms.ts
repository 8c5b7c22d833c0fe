import type { ClientEvent } from '@/contracts/realtime';

type Room = { screens: number; join: ClientEvent };

const rooms = new Map<string, Room>();

/** Counts one more screen in the room; true for the first one. */
export function enterRoom(key: string, join: ClientEvent): boolean {
  const room = rooms.get(key) ?? { screens: 0, join };
  room.screens += 1;
  rooms.set(key, room);
  return room.screens === 1;
}

/** Counts one screen less; true for the last one. */
export function leaveRoom(key: string): boolean {
  const room = rooms.get(key);
  if (!room) return false;
  room.screens -= 1;
  return room.screens === 0 && rooms.delete(key);
}

/** What joins every room that is still on screen. */
export const openRoomJoins = (): ClientEvent[] => [...rooms.values()].map((room) => room.join);
