import { router } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import type { MeetingDto } from '@/contracts/meetings';
import { useInFront } from '@/core/links/in-front';
import { useIsRecordingDue } from '../recording/due-recording.data';

/** Opens the screen on which a meeting is recorded; `start` has it begin at once. */
export const openLive = (id: string, { start = false } = {}): void =>
  router.push({ pathname: '/meetings/[id]/live', params: { id, ...(start && { start: '1' }) } });

/**
 * Takes a host to the live screen of a meeting, once: after a start, which is told by what this gives, and by itself when
 * the recording is due. It waits until the page is in front and nothing is being written on it.
 */
export function useLiveScreen(meeting: MeetingDto, isOccupied: boolean): () => void {
  const { id, mode } = meeting;
  const isFree = useInFront() && !isOccupied;
  const [isStarted, setStarted] = useState(false);
  const opened = useRef(false);
  const isDue = useIsRecordingDue(id);
  const isWanted = mode === 'offline' && (isStarted || isDue);

  useEffect(() => {
    if (!isWanted || !isFree || opened.current) return;
    opened.current = true;
    openLive(id);
  }, [id, isWanted, isFree]);

  return () => setStarted(true);
}
