import type { MeetingDto } from '@/contracts/meetings';
import { queryClient } from '@/core/query/query-client';
import { holdMeeting } from '@/core/socket/rooms';
import { onServerEvent, onSocketConnect } from '@/core/socket/socket';
import { insist, pause } from '@/core/write/insist';
import { writeAndTell } from '@/core/write/write';
import { meetingApi } from '@/features/work/meetings/meeting-api';
import { isRunning } from '@/features/work/meetings/meeting-rules';
import { meetingQuery, refreshMeeting } from '@/features/work/meetings/meetings.data';
import { formatClock } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { forgetLeft, settleLeft } from './left-recording.data';
import type { MeetingRecording } from './meeting-recording';

const LOOK_MS = 500;
/** How long the app goes on telling the site how a recording has ended, and how long one waits for that. */
const TELLING_MS = 120_000;
export const PATIENCE_MS = 8000;

type RecordingStatus = MeetingDto['recordingStatus'];

const readMeeting = (id: string): Promise<MeetingDto> => queryClient.fetchQuery({ ...meetingQuery(id), staleTime: 0 });

/** Whether a meeting is over, or was recorded by another device. */
export const isTakenCareOf = (id: string): Promise<boolean> =>
  readMeeting(id).then(
    (meeting) => !isRunning(meeting) || meeting.recordingStatus !== 'idle',
    () => false,
  );

/** Sees to it that the site knows of an end: the line may have carried the word, or lose it still. */
export async function seeToEnd(
  meetingId: string,
  recording: MeetingRecording,
  status: RecordingStatus | null,
  told: Promise<number>,
) {
  const refresh = () => void refreshMeeting(queryClient, meetingId);
  refresh();
  const arrivesIn = await told;
  settleLeft(meetingId);
  const lost = recording.unsentSeconds;
  if (status && lost > 0) toast(t('最后 {time} 的录音未能上传', { time: formatClock(lost) }), 'error');
  if (!status || recording.isForgotten) return refresh();
  if ((await becomes(meetingId, status, arrivesIn)) || status === 'paused') return refresh();
  const tell = status === 'stopped' ? meetingApi.finishRecording : meetingApi.discardRecording;
  const telling = writeAndTell(insist(async () => recording.isForgotten || tell(meetingId), TELLING_MS)).then(
    (answer) => {
      if (!answer) forgetLeft(meetingId);
      refresh();
    },
  );
  await Promise.race([telling, pause(PATIENCE_MS)]);
}

/** Whether the site comes to say so of a recording in the given time. */
async function becomes(meetingId: string, status: RecordingStatus, ms: number): Promise<boolean> {
  const giveUpAt = Date.now() + ms;
  while (Date.now() < giveUpAt) {
    const meeting = await readMeeting(meetingId).catch(() => null);
    if (!meeting || meeting.recordingStatus === status) return meeting !== null;
    await pause(LOOK_MS);
  }
  return false;
}

type OnSite = {
  /** It is over without this phone's doing. */
  onOver: () => void;
  onRecorded: (seconds: number) => void;
};

/** Hears what the site knows of a meeting that is recorded here, until the returned function is called. */
export function followOnSite(meetingId: string, { onOver, onRecorded }: OnSite): () => void {
  let isFollowing = true;
  const leaveRoom = holdMeeting(meetingId);
  const stopEvents = onServerEvent((event) => {
    if (event.type !== 'meeting.recording' || event.meetingId !== meetingId) return;
    if (event.status === 'stopped') onOver();
    else onRecorded(event.seconds);
  });
  const look = async () => {
    const meeting = await readMeeting(meetingId);
    onRecorded(meeting.recordedSeconds);
    return meeting;
  };
  look().catch(() => {});
  // What happened while the line was down has told nobody.
  const lookAgain = async () => {
    const meeting = await look();
    if (isFollowing && (!isRunning(meeting) || meeting.recordingStatus === 'stopped')) onOver();
  };
  const stopConnects = onSocketConnect(() => void lookAgain().catch(() => {}));
  return () => {
    isFollowing = false;
    for (const stop of [leaveRoom, stopEvents, stopConnects]) stop();
  };
}
