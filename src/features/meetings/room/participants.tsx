import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import { memo, useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import type { MeetingDto } from '@/contracts/meetings';
import { useComingsAloud } from '@/core/media-room/comings-aloud';
import { useOnePressOf } from '@/core/write/use-one-press';
import { writeAndTell } from '@/core/write/write';
import { PersonAvatar } from '@/features/people/avatars/person-avatar';
import { meetingApi } from '@/features/work/meetings/meeting-api';
import { t } from '@/i18n/locale';
import { Button, color, Pill, radius, space, spoken, Text, Unasked } from '@/ui';
import { useRoomPeople } from './room-people';
import { asksMultiVoice, type ParticipantView, participantView } from './room-rules';

const FACE = 40;
const RING = 2;
const GAP = 1;

/** Who is in the room, and who speaks. Needs the room above it. */
export function ParticipantList({ meeting }: { meeting: MeetingDto }) {
  const people = useRoomPeople().map((one) => ({ ...participantView(one, meeting), isSpeaking: one.isSpeaking }));
  return (
    <FlatList
      data={people}
      keyExtractor={({ employeeId }) => employeeId}
      renderItem={({ item }) => <ParticipantTile {...item} />}
      contentContainerStyle={styles.list}
    />
  );
}

type ParticipantTileProps = ParticipantView & { isSpeaking: boolean };

/** Somebody speaks nearly always: only their own row is drawn again for that. */
const ParticipantTile = memo(function ParticipantTile(props: ParticipantTileProps) {
  const { employeeId, name, isHost, sharedAccount, micMuted, isSpeaking } = props;
  const facts = [
    name,
    isHost && t('主持人'),
    sharedAccount && t('多人'),
    micMuted ? t('已静音') : isSpeaking && t('正在发言'),
  ];
  return (
    <View accessible aria-label={spoken(...facts)} style={styles.tile}>
      <View testID={isSpeaking ? 'speaking' : undefined} style={[styles.ring, isSpeaking && styles.speaking]}>
        <PersonAvatar employeeId={employeeId} name={name} size={FACE} />
      </View>
      <View style={styles.name}>
        <Text variant="listTitle" numberOfLines={1} style={styles.shrinks}>
          {name}
        </Text>
        {isHost && <MaterialCommunityIcons name="crown-outline" size={16} color={color.warning} />}
      </View>
      {sharedAccount && (
        // A pill by itself would stand at the top.
        <View>
          <Pill label={t('多人')} tone="request" />
        </View>
      )}
      {micMuted && <MaterialCommunityIcons name="microphone-off" size={20} color={color.textTertiary} />}
    </View>
  );
});

/** Lets also those hear who comes and goes who don't see it. Needs the room above it. */
export function SpokenComings({ meeting, isConnected }: { meeting: MeetingDto; isConnected: boolean }) {
  const people = useRoomPeople().map((one) => participantView(one, meeting));
  useComingsAloud(
    people.filter(({ isLocal }) => !isLocal),
    isConnected,
    { came: (who) => t('{who} 加入了会议', { who }), left: (who) => t('{who} 离开了会议', { who }) },
  );
  return null;
}

/** Asks the host about devices through which several voices were heard. Needs the room above it. */
export function MultiVoiceQuestions({ meeting }: { meeting: MeetingDto }) {
  const people = useRoomPeople().map((one) => participantView(one, meeting));
  return people
    .filter(({ isLocal }) => !isLocal)
    .map((one) => (
      <MultiVoiceQuestion key={one.employeeId} meetingId={meeting.id} person={one} asks={asksMultiVoice(one, true)} />
    ));
}

type MultiVoiceQuestionProps = { meetingId: string; person: ParticipantView; asks: boolean };

function MultiVoiceQuestion({ meetingId, person: { employeeId, name }, asks }: MultiVoiceQuestionProps) {
  const [isAnswered, setAnswered] = useState(false);
  const { running, press } = useOnePressOf<'confirm' | 'ignore'>();
  // Heard anew, it is asked anew.
  if (isAnswered && !asks) setAnswered(false);
  if (!asks || isAnswered) return null;

  const answer = (key: 'confirm' | 'ignore') =>
    press(key, async () => {
      const told = await writeAndTell(meetingApi.confirmMultiVoice(meetingId, employeeId, key === 'confirm'));
      if (told) setAnswered(true);
    });
  const button = (key: 'confirm' | 'ignore') => ({
    compact: true,
    disabled: running !== null,
    loading: running === key,
    onPress: () => void answer(key),
  });
  return (
    <Unasked aria-live="polite" style={styles.question}>
      <MaterialCommunityIcons name="account-group-outline" size={20} color={color.warning} />
      <Text variant="value" style={styles.asked}>
        {t('检测到「{name}」的账号有多人发言', { name })}
      </Text>
      <View style={styles.answers}>
        <Button variant="secondary" label={t('确认')} {...button('confirm')} />
        <Button variant="text" label={t('忽略')} {...button('ignore')} />
      </View>
    </Unasked>
  );
}

const styles = StyleSheet.create({
  list: { paddingHorizontal: space.gutter, paddingVertical: space.m },
  tile: { flexDirection: 'row', alignItems: 'center', minHeight: 60, gap: space.l },
  ring: {
    padding: GAP,
    borderWidth: RING,
    borderColor: 'transparent',
    borderRadius: radius.pill,
  },
  speaking: { borderColor: color.brand },
  name: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: space.s },
  shrinks: { flexShrink: 1 },
  question: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: space.m,
    paddingVertical: space.m,
    paddingHorizontal: space.gutter,
    backgroundColor: color.warningBg,
  },
  asked: { flexGrow: 1, flexShrink: 1, flexBasis: 180 },
  answers: { flexDirection: 'row', gap: space.m, marginLeft: 'auto' },
});
