import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import type { ComponentProps } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { MeetingCallState } from '@/core/busy/meeting-call';
import { useOnePress } from '@/core/http/use-one-press';
import { t } from '@/i18n/locale';
import { color, radius, shadow, space, Text } from '@/ui';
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
      <ControlButton
        label={muted ? t('取消静音') : t('静音')}
        icon={muted ? 'microphone-off' : 'microphone'}
        selected={muted}
        disabled={!micAvailable}
        onPress={() => void meetingCalls.setMuted(!muted)}
      />
      <ControlButton
        label={isLoud ? t('扬声器') : t('听筒')}
        icon={isLoud ? 'volume-high' : 'phone-in-talk'}
        selected={isLoud}
        onPress={() => void meetingCalls.setOutput(isLoud ? 'earpiece' : 'speaker')}
        onLongPress={offerNothing}
      />
      <ControlButton label={t('离开')} icon="logout" tone="dangerSoft" onPress={() => meetingCalls.leave()} />
      {isHost && (
        <ControlButton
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

const FILLS = { muted: color.bgMuted, danger: color.danger, dangerSoft: color.dangerSoft };
const INKS = { muted: color.textPrimary, danger: color.textInverse, dangerSoft: color.danger };

type ControlButtonProps = {
  label: string;
  icon: ComponentProps<typeof MaterialCommunityIcons>['name'];
  tone?: keyof typeof FILLS;
  selected?: boolean;
  disabled?: boolean;
  onPress: () => void;
  /** With it, the end of a long press is no press. */
  onLongPress?: () => void;
};

function ControlButton({ label, icon, tone = 'muted', selected = false, disabled, ...presses }: ControlButtonProps) {
  const fill = selected ? color.textPrimary : FILLS[tone];
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-selected={selected}
      aria-disabled={disabled}
      disabled={disabled}
      {...presses}
      style={({ pressed }) => [styles.control, pressed && styles.pressed, disabled && styles.disabled]}
    >
      <View style={[styles.round, { backgroundColor: fill }, tone === 'danger' && shadow.card]}>
        <MaterialCommunityIcons name={icon} size={24} color={selected ? color.textInverse : INKS[tone]} />
      </View>
      <Text variant="label" tone={disabled ? 'tertiary' : 'secondary'} numberOfLines={2} style={styles.label}>
        {label}
      </Text>
    </Pressable>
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
  control: { flex: 1, alignItems: 'center', gap: space.s, minWidth: 64 },
  round: { width: 56, height: 56, borderRadius: radius.pill, alignItems: 'center', justifyContent: 'center' },
  label: { textAlign: 'center' },
  pressed: { opacity: 0.75 },
  disabled: { opacity: 0.45 },
});
