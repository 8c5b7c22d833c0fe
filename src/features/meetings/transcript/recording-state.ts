import type { MeetingDto } from '@/contracts/meetings';
import type { RecorderState } from '@/core/busy/meeting-recording';
import { canRecord, isVelmoraRoom } from '@/features/work/meetings/meeting-rules';
import { formatClock } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';

type Recorder = Pick<RecorderState, 'phase' | 'meetingId'>;

/** How much of a meeting is recorded, by what is known of it and by the news of the recording. */
export const recordedSoFar = (
  { recordedSeconds }: MeetingDto,
  { recordingEvent }: { recordingEvent: { seconds: number } | null },
): number => Math.max(recordedSeconds, recordingEvent?.seconds ?? 0);

/** What becomes of the words of a meeting right now; `isLive` while the site listens. */
export function recordingState(
  meeting: MeetingDto,
  seconds: number,
  recorder: Recorder,
): { text: string; isLive: boolean } | null {
  const { id, recordingStatus, room } = meeting;
  if (recorder.phase !== 'idle' && recorder.meetingId === id) {
    if (recorder.phase === 'recording') return { text: t('录音中…'), isLive: true };
    return { text: recorder.phase === 'starting' ? t('启动中…') : t('连接中…'), isLive: false };
  }
  const time = formatClock(seconds);
  if (recordingStatus === 'recording')
    return { text: canRecord(meeting) ? t('录音在其他设备进行中 · {time}', { time }) : t('录音中…'), isLive: true };
  if (recordingStatus === 'paused') return { text: t('已暂停 · {time}', { time }), isLive: false };
  if (isVelmoraRoom(meeting) && room?.live)
    return { text: t('{n} 人在会议中', { n: room.participantCount }), isLive: true };
  return null;
}
