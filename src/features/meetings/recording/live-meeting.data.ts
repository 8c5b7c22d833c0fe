import { useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useShallow } from 'zustand/react/shallow';
import type { MeetingDto } from '@/contracts/meetings';
import { useMeetingPrefs } from '@/core/account/settings';
import { IDLE_RECORDING, useRecorderStore } from '@/core/busy/meeting-recording';
import { pipelineBusy, recordingControls } from '@/features/work/meetings/meeting-rules';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { isRecordedHere, meetingRecorder } from './recorder.data';

/** The recorder as one meeting's screen sees it: what it does for another meeting is none of its business. */
export function useRecorderOf(meetingId: string) {
  const isFocused = useIsFocused();
  useEffect(() => {
    if (!isFocused) return;
    useRecorderStore.setState({ screenMeetingId: meetingId });
    return () =>
      useRecorderStore.setState(({ screenMeetingId }) =>
        screenMeetingId === meetingId ? { screenMeetingId: null } : {},
      );
  }, [isFocused, meetingId]);
  return useRecorderStore(
    useShallow((recorder) => {
      const { phase, seconds } = recorder.meetingId === meetingId ? recorder : IDLE_RECORDING;
      return { phase, seconds };
    }),
  );
}

/** Begins to record by itself: once when the way here asked for it, else as the host has set it for all meetings. */
export function useAutomaticStart(meeting: MeetingDto, isAsked: boolean): void {
  const { id, recordingStatus } = meeting;
  const autoRecord = useMeetingPrefs()?.autoRecord ?? false;
  const isKnown = useRecorderStore(({ meetingId, autoStarted }) => meetingId === id || autoStarted.includes(id));
  const hasStarted = useRef(false);
  // What the host has thrown away must not begin anew on another device that shows the meeting.
  const [wasRecorded, setRecorded] = useState(false);
  if (recordingStatus !== 'idle' && !wasRecorded) setRecorded(true);
  const canStart = recordingControls(meeting) === 'live' && !pipelineBusy(meeting);
  const isDueByAsking = isAsked && canStart && (recordingStatus === 'idle' || recordingStatus === 'paused');
  const isDueBySetting = !isAsked && autoRecord && canStart && recordingStatus === 'idle' && !isKnown && !wasRecorded;

  const startAsAsked = useEffectEvent(() => {
    if (hasStarted.current) return;
    hasStarted.current = true;
    void meetingRecorder.start(meeting);
  });
  const startAsSet = useEffectEvent(async () => {
    await meetingRecorder.start(meeting, { auto: true });
    if (isRecordedHere(id)) toast(t('已按你的会议设置自动开始录音'));
  });
  useEffect(() => {
    if (isDueByAsking) startAsAsked();
    if (isDueBySetting) void startAsSet();
  }, [isDueByAsking, isDueBySetting]);
}
