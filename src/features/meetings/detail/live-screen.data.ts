import { router } from 'expo-router';
import { useEffect, useRef } from 'react';
import type { MeetingDto } from '@/contracts/meetings';
import { useMeetingPrefs } from '@/core/account/settings';
import { useRecorderStore } from '@/core/busy/meeting-recording';
import { useInFront } from '@/core/links/in-front';
import { inMeeting } from '../in-meeting';

/** Opens the screen on which a meeting is recorded; `start` has it begin at once. */
export const openLive = (id: string, { start = false } = {}): void =>
  router.push({ pathname: '/meetings/[id]/live', params: { id, ...(start && { start: '1' }) } });

/**
 * Takes a host who records by default to the live screen of a running meeting, once: when the page is in front and
 * nothing is being written on it. What it gives does the same after a start.
 */
export function useLiveScreen(meeting: MeetingDto, isOccupied: boolean): () => void {
  const { id, isHost, mode, status, recordingStatus } = meeting;
  const autoRecord = useMeetingPrefs()?.autoRecord ?? false;
  const isKnown = useRecorderStore(({ meetingId, autoStarted }) => meetingId === id || autoStarted.includes(id));
  const isInFront = useInFront();
  const opened = useRef(false);
  const isDue = autoRecord && isHost && mode === 'offline' && status === 'in_progress' && recordingStatus === 'idle';
  const isWanted = inMeeting.isReady && isDue && !isKnown;

  const isFree = isInFront && !isOccupied;
  useEffect(() => {
    if (!isWanted || !isFree || opened.current) return;
    opened.current = true;
    openLive(id);
  }, [id, isWanted, isFree]);

  return () => {
    if (!inMeeting.isReady || mode !== 'offline' || !isFree) return;
    opened.current = true;
    openLive(id);
  };
}
