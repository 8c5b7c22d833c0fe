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

const stored = ownStorage<{ meetingId: string } | null>('vl.recording');

/** Knows this phone's last recording again when the app was closed before the site had heard of its end. */
export function useLeftRecording(employeeId: string | null): void {
  useEffect(() => {
    if (employeeId) void recallLeft(employeeId);
  }, [employeeId]);
}

async function recallLeft(employeeId: string) {
  const known = await stored.takeUp(employeeId);
  const { left, meetingId } = useRecorderStore.getState();
  if (!known || left || meetingId) return;
  useRecorderStore.setState({ left: { ...known, status: 'paused', seconds: 0, isUnsent: false } });
}

const idOfLast = ({ meetingId, left }: RecorderState) => meetingId ?? left?.meetingId ?? null;

/** Keeps on the device what it records or has left, for as long as the site may not know of the end. */
export function rememberRecording(): void {
  useRecorderStore.subscribe((now, before) => {
    const meetingId = idOfLast(now);
    if (meetingId !== idOfLast(before)) stored.write(meetingId ? { meetingId } : null);
  });
}
