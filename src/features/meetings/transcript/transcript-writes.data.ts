import type { MeetingDto } from '@/contracts/meetings';
import { isUnanswered } from '@/core/http/failures';
import { useOnePress } from '@/core/write/use-one-press';
import { tellFailure } from '@/core/write/write';
import { meetingApi } from '@/features/work/meetings/meeting-api';
import { wasHeld } from '@/features/work/meetings/meeting-rules';
import { meetingQuery, useRefreshMeeting } from '@/features/work/meetings/meetings.data';
import { useObjectWrites } from '@/features/work/object-writes.data';
import { t } from '@/i18n/locale';
import { confirmAsync, toast } from '@/ui';
import { confirmRecordingEnd } from '../end-question';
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
  const refresh = useRefreshMeeting(id);
  const { busy, press } = useOnePress();
  const fetchTranscript = () =>
    press(async () => {
      try {
        const status = await meetingApi.fetchProviderTranscript(id);
        if (status === 'pending') return toast(t('云端转写尚未就绪，请会议结束后稍等几分钟再试'), 'error');
        toast(t('已获取云端转写，正在生成纪要'), 'success');
        void refresh();
      } catch (error) {
        // The site may have gone on without this device.
        if (isUnanswered(error)) void refresh();
        tellFailure(error, t('获取失败'));
      }
    });
  return { busy, fetchTranscript };
}
