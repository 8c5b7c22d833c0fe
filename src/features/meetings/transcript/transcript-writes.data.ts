import type { MeetingDto } from '@/contracts/meetings';
import { useOnePress } from '@/core/write/use-one-press';
import { meetingApi } from '@/features/work/meetings/meeting-api';
import { wasHeld } from '@/features/work/meetings/meeting-rules';
import { meetingQuery } from '@/features/work/meetings/meetings.data';
import { useObjectWrites } from '@/features/work/object-writes.data';
import { t } from '@/i18n/locale';
import { confirmAsync, toast } from '@/ui';
import { confirmRecordingEnd } from '../end-question';
import { minutesApi } from '../minutes/minutes-api';
import { useMinutesWork } from '../minutes/minutes-writes.data';
import { isRecordedHere, meetingRecorder } from '../recording/recorder.data';

/** Ends a recording for good: this phone's own, or one that was left paused. */
export function useRecordingEnd(meeting: MeetingDto) {
  const { id } = meeting;
  const { running, press } = useObjectWrites<'finish' | 'discard'>('meeting', id, meetingQuery(id));
  const { press: askOnce } = useOnePress();

  const finish = () =>
    askOnce(async () => {
      const cancel = wasHeld(meeting) ? t('返回') : t('继续录音');
      if (await confirmRecordingEnd(cancel, meetingRecorder.unsentSeconds(id)))
        await press('finish', () => endRecording(id));
    });

  const discard = () =>
    askOnce(async () => {
      const isSure = await confirmAsync({
        title: t('放弃录音？'),
        message: t('已录制的音频与实时转写将被删除，且无法恢复。'),
        confirm: t('确认放弃'),
        cancel: t('返回'),
        destructive: true,
      });
      if (isSure) await press('discard', () => drop(id));
    });

  return { running, finish, discard };
}

/** Ends this phone's recording, or whichever is paused, once the site has all that was recorded here. */
export async function endRecording(id: string): Promise<unknown> {
  if (isRecordedHere(id)) return meetingRecorder.stop();
  await meetingRecorder.settled(id);
  return meetingApi.finishRecording(id);
}

async function drop(id: string): Promise<unknown> {
  if (isRecordedHere(id)) return meetingRecorder.cancel();
  meetingRecorder.forget(id);
  return meetingApi.discardRecording(id);
}

/** Has the site fetch what the vendor of an online meeting has written down. */
export function useFetchTranscript({ id }: MeetingDto) {
  const { running, press } = useMinutesWork(id);
  const fetchTranscript = async () => {
    const fetched = await press('transcript', () => minutesApi.fetchTranscript(id), { failed: t('获取失败') });
    if (fetched?.answer === 'pending') toast(t('云端转写尚未就绪，请会议结束后稍等几分钟再试'), 'error');
    else if (fetched) toast(t('已获取云端转写，正在生成纪要'), 'success');
  };
  return { busy: running === 'transcript', fetchTranscript };
}
