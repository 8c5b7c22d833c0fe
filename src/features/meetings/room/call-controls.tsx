import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { MeetingCallState } from '@/core/busy/meeting-call';
import { useOnePress } from '@/core/write/use-one-press';
import { t } from '@/i18n/locale';
import { color, space } from '@/ui';
import { RoundButton } from '../round-button';
import { endForAll, meetingCalls } from './meeting-calls.data';

/** Whoever holds the button looks for a choice of outputs, which this platform has not. */
const offerNothing = () => {};

/** What one can do while in a meeting. */
export function CallControls({ call }: { call: MeetingCallState }) {
  const { bottom } = useSafeAreaInsets();
  const { muted, micAvailable, output, isHost } = call;
  const { busy, press } = useOnePress();
  const isLoud = output === 'speaker';
  return (
    <View style={[styles.bar, { paddingBottom: Math.max(bottom, space.l) }]}>
      <RoundButton
        captioned
        label={muted ? t('取消静音') : t('静音')}
        icon={muted ? 'microphone-off' : 'microphone'}
        selected={muted}
        disabled={!micAvailable}
        onPress={() => void meetingCalls.setMuted(!muted)}
      />
      <RoundButton
        captioned
        label={isLoud ? t('扬声器') : t('听筒')}
        icon={isLoud ? 'volume-high' : 'phone-in-talk'}
        selected={isLoud}
        onPress={() => void meetingCalls.setOutput(isLoud ? 'earpiece' : 'speaker')}
        onLongPress={offerNothing}
      />
      <RoundButton captioned label={t('离开')} icon="logout" tone="dangerSoft" onPress={() => meetingCalls.leave()} />
      {isHost && (
        <RoundButton
          captioned
          label={t('结束会议')}
          icon="phone-off"
          tone="danger"
          disabled={busy}
          onPress={() => void press(endForAll)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    justifyContent: 'space-evenly',
    paddingTop: space.l,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: color.divider,
    backgroundColor: color.surface,
  },
});
