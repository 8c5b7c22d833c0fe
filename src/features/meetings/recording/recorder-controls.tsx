import { StyleSheet, View } from 'react-native';
import type { MeetingDto } from '@/contracts/meetings';
import { MEETING_REC_MAX_SECONDS } from '@/contracts/realtime';
import type { RecorderState } from '@/core/busy/meeting-recording';
import { recorderView, wasHeld } from '@/features/work/meetings/meeting-rules';
import { formatClock } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { space, Text } from '@/ui';
import { useIsLow, useIsSideways } from '../low-screen.data';
import { RoundButton } from '../round-button';
import { useRecordingEnd } from '../transcript/transcript-writes.data';
import { meetingRecorder } from './recorder.data';

/** From then on the clock warns of the end. */
const WARNING_SECONDS = MEETING_REC_MAX_SECONDS - 300;

type RecorderControlsProps = { meeting: MeetingDto; phase: RecorderState['phase']; seconds: number };

/** Begins, rests and ends the recording of a meeting on site. */
export function RecorderControls({ meeting, phase, seconds }: RecorderControlsProps) {
  const { running, finish, discard } = useRecordingEnd(meeting);
  const isLocal = phase === 'recording' || phase === 'reconnecting';
  const isStarting = phase === 'starting';
  const isBusy = isStarting || running !== undefined;
  // In half of a screen everything stands on one line, and leaves the rest to what is said.
  const isLow = useIsLow();
  const isFlat = !useIsSideways() && isLow;
  const view = recorderView(meeting.recordingStatus, isLocal);
  const start = () => void meetingRecorder.start(meeting);

  if (view === 'others' || view === 'stopped') return null;
  if (view === 'idle') {
    const label = isStarting ? t('启动中…') : t('开始录音');
    return (
      <View style={[styles.controls, styles.start]}>
        <RoundButton
          captioned
          label={label}
          icon="microphone"
          tone="brand"
          size={72}
          busy={isStarting}
          onPress={start}
        />
      </View>
    );
  }
  const clockTone = isLocal ? 'primary' : 'tertiary';
  return (
    <View style={[styles.controls, isFlat && styles.flat]}>
      <Text
        variant={isFlat ? 'navTitle' : 'display'}
        role="timer"
        tone={seconds >= WARNING_SECONDS ? 'danger' : clockTone}
        style={styles.digits}
      >
        {formatClock(seconds)}
      </Text>
      <View style={[styles.row, isFlat && styles.close]}>
        {isLocal && <RoundButton label={t('暂停')} icon="pause" onPress={() => meetingRecorder.pause()} />}
        {!isLocal && !wasHeld(meeting) && (
          <RoundButton label={t('继续录音')} icon="play" busy={isStarting} disabled={isBusy} onPress={start} />
        )}
        <RoundButton
          label={t('结束录音')}
          icon="stop"
          tone="danger"
          size={isFlat ? undefined : 72}
          disabled={isBusy}
          onPress={() => void finish()}
        />
        <RoundButton
          label={t('放弃录音')}
          icon="close"
          tone="dangerSoft"
          disabled={isBusy}
          onPress={() => void discard()}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  controls: { alignItems: 'center', justifyContent: 'center', gap: space.l, paddingVertical: space.xl },
  /** Narrow, since a press beside the button should begin nothing. */
  start: { flexDirection: 'row', alignSelf: 'center', width: 96 },
  flat: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingVertical: space.m,
    paddingHorizontal: space.gutter,
  },
  close: { gap: space.l },
  digits: { fontVariant: ['tabular-nums'] },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.xxxl },
});
