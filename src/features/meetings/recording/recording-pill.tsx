import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import { FloatingPill } from '@/core/busy/floating-pill';
import { useRecorderStore } from '@/core/busy/meeting-recording';
import { useAtGate } from '@/core/links/at-gate';
import { useOnModal } from '@/core/links/on-modal';
import { formatClock } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { color } from '@/ui';
import { openLive } from '../detail/live-screen.data';
import { confirmRecordingEnd } from '../end-question';
import { meetingRecorder } from './recorder.data';

const stopIfSure = async (meetingId: string) => {
  if (await confirmRecordingEnd(t('继续录音'), meetingRecorder.unsentSeconds(meetingId))) await meetingRecorder.stop();
};

/** Stands for the recording on every screen but its own. */
export function RecordingPill() {
  const { phase, meetingId, title, seconds, screenMeetingId } = useRecorderStore();
  const onModal = useOnModal();
  const isAtGate = useAtGate();
  if (!meetingId || phase === 'idle' || meetingId === screenMeetingId || onModal) return null;
  const isRecording = phase === 'recording';
  const waiting = phase === 'starting' ? t('启动中…') : t('连接中…');
  return (
    <FloatingPill
      title={title}
      detail={isRecording ? formatClock(seconds) : waiting}
      live={isRecording}
      accessibilityLabel={t('正在录音：{title}', { title })}
      onPress={isAtGate ? undefined : () => openLive(meetingId)}
      actions={[
        {
          key: 'pause',
          icon: <MaterialCommunityIcons name="pause" size={20} color={color.textInverse} />,
          label: t('暂停录音'),
          onPress: () => meetingRecorder.pause(),
        },
        {
          key: 'stop',
          icon: <MaterialCommunityIcons name="stop" size={20} color={color.danger} />,
          label: t('结束录音'),
          onPress: () => void stopIfSure(meetingId),
        },
      ]}
    />
  );
}
