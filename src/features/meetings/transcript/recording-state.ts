import type { MeetingDto } from '@/contracts/meetings';
import type { RecorderState } from '@/core/busy/meeting-recording';
import { canRecord, isVelmoraRoom } from '@/features/work/meetings/meeting-rules';
import { formatClock } from '@/features/work/meetings/meeting-times';
import { t } from '@/i18n/locale';

type Recorder = Pick<RecorderState, 'phase' | 'meetingId'>;

/** What becomes of the words of a meeting right now; `isLive` while the site listens. */
export function recordingState(
  meeting: MeetingDto,
  seconds: number,
  recorder: Recorder,
): { text: string; isLive: boolean } | null {
  const { id, recordingStatus, room } = meeting;
  if (recorder.phase !== 'idle' && recorder.meetingId === id) {
    const isLive = recorder.phase !== 'reconnecting';
    return { text: isLive ? t('录音中…') : t('连接中…'), isLive };
  }
  const time = formatClock(seconds);
  if (recordingStatus === 'recording')
    return { text: canRecord(meeting) ? t('录音在其他设备进行中 · {time}', { time }) : t('录音中…'), isLive: true };
  if (recordingStatus === 'paused') return { text: t('已暂停 · {time}', { time }), isLive: false };
  if (isVelmoraRoom(meeting) && room?.live)
    return { text: t('{n} 人在会议中', { n: room.participantCount }), isLive: true };
  return null;
}
