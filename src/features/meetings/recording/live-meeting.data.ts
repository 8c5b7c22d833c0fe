import { useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';
import { useShallow } from 'zustand/react/shallow';
import type { MeetingDto } from '@/contracts/meetings';
import { isMeetingCallActive, useMeetingCallStore } from '@/core/busy/meeting-call';
import { forgetCut, IDLE_RECORDING, useRecorderStore } from '@/core/busy/meeting-recording';
import { isPhoneCallActive, usePhoneCallStore } from '@/core/busy/phone-call';
import { useInFront } from '@/core/links/in-front';
import { pipelineBusy, recordingControls, transcriptEmptyKey } from '@/features/work/meetings/meeting-rules';
import { formatClock } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { useIsRecordingDue } from './due-recording.data';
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
  const isCut = useRecorderStore(({ cut }) => cut?.meetingId === meetingId);
  const isSeen = useInFront() && isCut;
  useEffect(() => {
    if (isSeen) forgetCut();
  }, [isSeen]);
  return useRecorderStore(
    useShallow((recorder) => {
      const { phase, seconds } = recorder.meetingId === meetingId ? recorder : IDLE_RECORDING;
      return { phase, seconds };
    }),
  );
}

/** Why a meeting shows no words: those that were said may still wait here for a line. */
export function useWhyEmpty(meeting: MeetingDto): string {
  const { id } = meeting;
  const isWaiting = useRecorderStore(({ left }) => left?.meetingId === id && left.isUnsent);
  if (!isWaiting) return t(transcriptEmptyKey(meeting));
  return t('网络恢复后，将补传最后 {time} 的录音', { time: formatClock(meetingRecorder.unsentSeconds(id)) });
}

/** Begins to record by itself, once: when the way here asked for it, else as the host has set it for all meetings. */
export function useAutomaticStart(meeting: MeetingDto, isAsked: boolean): void {
  const { id, recordingStatus } = meeting;
  const hasStarted = useRef(false);
  const isInCall = [usePhoneCallStore(isPhoneCallActive), useMeetingCallStore(isMeetingCallActive)].includes(true);
  const canStart = recordingControls(meeting) === 'live' && !pipelineBusy(meeting);
  const isDueByAsking = isAsked && canStart && (recordingStatus === 'idle' || recordingStatus === 'paused');
  const isDueBySetting = useIsRecordingDue(id) && !isAsked;

  const start = useEffectEvent(async (isRefused: boolean) => {
    if (hasStarted.current) return;
    // A call refuses it. What nobody asked for just now begins once that is over.
    hasStarted.current = isAsked || !isRefused;
    await meetingRecorder.start(meeting, { auto: !isAsked });
    if (!isAsked && isRecordedHere(id)) toast(t('已按你的会议设置自动开始录音'));
  });
  useEffect(() => {
    if (isDueByAsking || isDueBySetting) void start(isInCall);
  }, [isDueByAsking, isDueBySetting, isInCall]);
}
