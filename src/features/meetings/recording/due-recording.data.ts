import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useMeetingPrefs } from '@/core/account/settings';
import { useRecorderStore } from '@/core/busy/meeting-recording';
import { canRecord, pipelineBusy } from '@/features/work/meetings/meeting-rules';
import { meetingQuery } from '@/features/work/meetings/meetings.data';

/**
 * Whether this device is to record a meeting by itself, as its host has set it. That is settled by how the meeting stands
 * when somebody opens the page: what becomes of it later may be the doing of another device, which then is the one in
 * the room.
 */
export function useIsRecordingDue(id: string): boolean {
  const prefs = useMeetingPrefs();
  const recorded = useRecorderStore((recorder) => recorder.recorded);
  const { data: meeting, isFetchedAfterMount, isSuccess } = useQuery({ ...meetingQuery(id), refetchOnMount: 'always' });
  // Without an answer there is only what was known before.
  const isTold = isFetchedAfterMount && isSuccess;
  const isUntouched =
    meeting !== undefined &&
    canRecord(meeting) &&
    meeting.recordingStatus === 'idle' &&
    !pipelineBusy(meeting) &&
    !recorded?.includes(id);
  const [wasDue, setWasDue] = useState<boolean | null>(null);
  if (wasDue === null && isTold && prefs && recorded) setWasDue(prefs.autoRecord && isUntouched);
  return wasDue === true && isUntouched;
}
