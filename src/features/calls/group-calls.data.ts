import { create } from 'zustand';
import type { CallDto } from '@/contracts/calls';
import { isGroupCall, isTerminal } from './rules/call-rules';

const ENDED_KEPT = 100;

type ByConversation = Readonly<Record<string, CallDto>>;

/** The call that is going on in each group. */
export const useGroupCalls = create<{
  byConversation: ByConversation;
  /** The site's whole list has come, so that what it lacks is over. */
  synced: boolean;
}>(() => ({ byConversation: {}, synced: false }));

/** When news of each call came: a list that was asked for before that knows less. */
const touched = new Map<string, number>();
const ended = new Set<string>();

const isLive = (call: CallDto) => isGroupCall(call) && call.conversationId !== null && !isTerminal(call.status);
const isLater = (a: CallDto, b: CallDto | undefined) =>
  b !== undefined && Date.parse(a.createdAt) > Date.parse(b.createdAt);

/** Adds to a set that remembers the latest ones only. */
export function remember<Value>(set: Set<Value>, value: Value, most: number): void {
  set.delete(value);
  set.add(value);
  for (const oldest of set) {
    if (set.size <= most) break;
    set.delete(oldest);
  }
}

export function applyGroupCall(current: ByConversation, call: CallDto): { next: ByConversation; started: boolean } {
  const { conversationId } = call;
  const unchanged = { next: current, started: false };
  if (!isGroupCall(call) || conversationId === null) return unchanged;
  const known = current[conversationId];
  if (isLive(call)) {
    if (known && known.id !== call.id && isLater(known, call)) return unchanged;
    return { next: { ...current, [conversationId]: call }, started: known?.id !== call.id };
  }
  if (known?.id !== call.id) return unchanged;
  const { [conversationId]: _, ...next } = current;
  return { next, started: false };
}

/**
 * Takes in the site's record of one call, as it was at the given time; whether it has just become its group's call.
 * An answer may know less than the news that overtook it.
 */
export function noteGroupCall(call: CallDto, time = Date.now()): boolean {
  if ((touched.get(call.id) ?? 0) > time) return false;
  touched.set(call.id, time);
  if (isTerminal(call.status)) remember(ended, call.id, ENDED_KEPT);
  const { next, started } = applyGroupCall(useGroupCalls.getState().byConversation, call);
  useGroupCalls.setState({ byConversation: next });
  return started;
}

/** Takes in the site's whole list, asked for at the given time. What is known since then stays. */
export function setGroupCalls(list: readonly CallDto[], since = Number.POSITIVE_INFINITY): void {
  const merged: Record<string, CallDto> = {};
  for (const call of list) {
    const id = call.conversationId;
    if (id && isLive(call) && !ended.has(call.id) && (!merged[id] || isLater(call, merged[id]))) merged[id] = call;
  }
  for (const [id, call] of Object.entries(useGroupCalls.getState().byConversation))
    if ((touched.get(call.id) ?? 0) > since) merged[id] = call;
  useGroupCalls.setState({ byConversation: merged, synced: true });
}

export function resetGroupCalls(): void {
  touched.clear();
  ended.clear();
  useGroupCalls.setState({ byConversation: {}, synced: false });
}

type Id = string | null | undefined;

export const groupCallOf = (conversationId: Id): CallDto | null =>
  useGroupCalls.getState().byConversation[conversationId ?? ''] ?? null;

export const liveGroupCall = (callId: string): CallDto | null =>
  Object.values(useGroupCalls.getState().byConversation).find(({ id }) => id === callId) ?? null;

export const useGroupCall = (conversationId: Id): CallDto | null =>
  useGroupCalls(({ byConversation }) => byConversation[conversationId ?? ''] ?? null);

/** Whether a record that calls a group's call live is out of date. */
export const useRecordOutlived = (conversationId: Id, callId: string | null): boolean =>
  useGroupCalls(
    ({ byConversation, synced }) => callId !== null && synced && byConversation[conversationId ?? '']?.id !== callId,
  );
