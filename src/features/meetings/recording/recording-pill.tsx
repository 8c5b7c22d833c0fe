import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import { usePathname } from 'expo-router';
import { FloatingPill } from '@/core/busy/floating-pill';
import { isMeetingCallActive, useMeetingCallStore } from '@/core/busy/meeting-call';
import { forgetCut, useRecorderStore } from '@/core/busy/meeting-recording';
import { isPhoneCallActive, usePhoneCallStore } from '@/core/busy/phone-call';
import { useAtGate } from '@/core/links/at-gate';
import { useOnModal } from '@/core/links/on-modal';
import { urlPart } from '@/core/url-part';
import { useMeeting } from '@/features/work/meetings/meetings.data';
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
  const { phase, meetingId, title, seconds, screenMeetingId, cut } = useRecorderStore();
  const onModal = useOnModal();
  const isAtGate = useAtGate();
  if (cut && cut.meetingId !== screenMeetingId && !onModal && !isAtGate) return <PausedPill {...cut} />;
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

/** Stands for a recording that has paused by itself, until its host sees to it or the site knows better. */
function PausedPill({ meetingId, title }: { meetingId: string; title: string }) {
  useMeeting(meetingId);
  const pathname = usePathname();
  const isInCall = [usePhoneCallStore(isPhoneCallActive), useMeetingCallStore(isMeetingCallActive)].includes(true);
  // The meeting's own page offers to go on, and the pill of a call stands at the same place.
  if (isInCall || pathname.startsWith(`/meetings/${urlPart(meetingId)}`)) return null;
  return (
    <FloatingPill
      title={title}
      detail={t('已暂停')}
      live={false}
      accessibilityLabel={t('录音已暂停：{title}', { title })}
      onPress={() => {
        forgetCut();
        openLive(meetingId);
      }}
      actions={[
        {
          key: 'dismiss',
          icon: <MaterialCommunityIcons name="close" size={20} color={color.textInverse} />,
          label: t('忽略'),
          onPress: forgetCut,
        },
      ]}
    />
  );
}
