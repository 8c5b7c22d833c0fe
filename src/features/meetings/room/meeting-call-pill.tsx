import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import { FloatingPill, type PillAction } from '@/core/busy/floating-pill';
import { type MeetingCallState, useMeetingCall } from '@/core/busy/meeting-call';
import { useNow } from '@/core/clock';
import { useAtGate } from '@/core/links/at-gate';
import { useOnModal } from '@/core/links/on-modal';
import { formatClock } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { color } from '@/ui';
import { endForAll, meetingCalls, openMeetingCall } from './meeting-calls.data';
import { elapsedSeconds } from './room-rules';

/** Stands for the meeting that one is in on every screen but its own. */
export function MeetingCallPill() {
  const call = useMeetingCall();
  const { status, meetingId, title, startedAt, joinedAt, screenVisible, viewerVisible } = call;
  const onModal = useOnModal();
  const isAtGate = useAtGate();
  const isShown = status !== null && meetingId !== null && !screenVisible && !viewerVisible && !onModal;
  const now = useNow(isShown);
  if (!isShown) return null;
  const isConnected = status === 'connected';
  return (
    <FloatingPill
      title={title}
      detail={isConnected ? formatClock(elapsedSeconds(startedAt, joinedAt, now)) : t('连接中…')}
      live={isConnected}
      accessibilityLabel={t('返回会议 {title}', { title })}
      onPress={isAtGate ? undefined : () => openMeetingCall(meetingId)}
      actions={actionsOf(call)}
    />
  );
}

const icon = (name: 'microphone' | 'microphone-off' | 'logout' | 'phone-off', ink: string = color.textInverse) => (
  <MaterialCommunityIcons name={name} size={20} color={ink} />
);

function actionsOf({ muted, micAvailable, isHost }: MeetingCallState): PillAction[] {
  const actions: PillAction[] = [
    {
      key: 'mute',
      icon: icon(muted ? 'microphone-off' : 'microphone'),
      label: muted ? t('取消静音') : t('静音'),
      disabled: !micAvailable,
      onPress: () => void meetingCalls.setMuted(!muted),
    },
    { key: 'leave', icon: icon('logout'), label: t('离开'), onPress: () => meetingCalls.leave() },
  ];
  if (isHost)
    actions.push({
      key: 'end',
      icon: icon('phone-off', color.danger),
      label: t('结束会议'),
      onPress: () => void endForAll(),
    });
  return actions;
}
