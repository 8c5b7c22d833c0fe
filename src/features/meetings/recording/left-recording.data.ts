import { useEffect } from 'react';
import { type RecorderState, useRecorderStore } from '@/core/busy/meeting-recording';
import { ownStorage } from '@/core/session/own-storage';

/** From now on the site's word on a recording that was left here counts. */
export const forgetLeft = (meetingId: string) =>
  useRecorderStore.setState(({ left }) => (left?.meetingId === meetingId ? { left: null } : {}));

/** The site has all that it will get of a recording that was left here. */
export const settleLeft = (meetingId: string) =>
  useRecorderStore.setState(({ left }) =>
    left?.meetingId === meetingId ? { left: { ...left, isUnsent: false } } : {},
  );

type Stored = { meetingId: string | null; recorded?: readonly string[]; cut?: RecorderState['cut'] };
const stored = ownStorage<Stored | null>('vl.recording');

/**
 * Knows this phone's last recording again when the app was closed before the site had heard of its end, and which
 * meetings were recorded before.
 */
export function useLeftRecording(employeeId: string | null): void {
  useEffect(() => {
    if (employeeId) void recallLeft(employeeId);
  }, [employeeId]);
}

async function recallLeft(employeeId: string) {
  const known = await stored.takeUp(employeeId);
  const { left, meetingId, recorded } = useRecorderStore.getState();
  useRecorderStore.setState({ recorded: [...new Set([...(recorded ?? []), ...(known?.recorded ?? [])])] });
  if (!known?.meetingId || left || meetingId) return;
  useRecorderStore.setState({
    left: { meetingId: known.meetingId, status: 'paused', seconds: 0, isUnsent: false },
    cut: known.cut ?? null,
  });
}

const idOfLast = ({ meetingId, left }: RecorderState) => meetingId ?? left?.meetingId ?? null;

/** What will have paused by itself if the app or the sign-in ends now. */
const cutOf = ({ meetingId, title, cut }: RecorderState) => (meetingId ? { meetingId, title } : cut);

/** Keeps on the device what it records or has left, for as long as the site may not know of the end. */
export function rememberRecording(): void {
  useRecorderStore.subscribe((now, before) => {
    const meetingId = idOfLast(now);
    const cut = cutOf(now);
    const { recorded } = now;
    const isNew =
      meetingId !== idOfLast(before) || recorded !== before.recorded || cut?.meetingId !== cutOf(before)?.meetingId;
    if (recorded && isNew) stored.write({ meetingId, recorded, cut });
  });
}
