import { StyleSheet, View } from 'react-native';
import type { CallPartyDto } from '@/contracts/calls';
import type { PhoneCallState } from '@/core/busy/phone-call';
import { useNow } from '@/core/clock';
import { SpeakingHalo } from '@/core/media-room/speaking-halo';
import { PersonAvatar } from '@/features/people/avatars';
import { t } from '@/i18n/locale';
import { callColor, space } from '@/ui';
import { faceStack } from '../rules/group-rules';
import { CallControls } from './call-controls';
import { CallFrame, CallHead } from './call-frame';
import { CallNotes } from './call-notes';
import { CallText } from './call-text';
import { statusTexts } from './status-texts';
import { TranscriptPanel } from './transcript-panel';

/** A group's call. */
export function GroupBody({ call, onClose }: { call: PhoneCallState; onClose: () => void }) {
  const { phase, callId, groupName, faces, room } = call;
  const isRunning = phase === 'connected' || phase === 'reconnecting';
  const now = useNow(isRunning);
  const transcriptShown = call.transcriptOpen && isRunning;
  const controls = (
    <CallControls
      call={call}
      isTalking={isRunning}
      transcriptShown={transcriptShown}
      hasTranscript={isRunning}
      leave={t('离开')}
    />
  );
  return (
    <CallFrame call={call} onClose={onClose} controls={controls}>
      <View style={styles.head}>
        <CallHead
          name={groupName ?? ''}
          isTimer={phase === 'connected'}
          small={transcriptShown}
          {...statusTexts(call, now)}
        />
      </View>
      <View style={styles.middle}>
        {transcriptShown && callId ? (
          <TranscriptPanel callId={callId} />
        ) : (
          <FaceGrid faces={faces} speaking={isRunning && room !== null} />
        )}
      </View>
      <CallNotes call={call} compact={transcriptShown} />
    </CallFrame>
  );
}

const PLACES = 8;
const FACE = 68;

function FaceGrid({ faces, speaking }: { faces: readonly CallPartyDto[]; speaking: boolean }) {
  const { shown, more } = faceStack(faces, PLACES);
  const others = `+${more}`;
  return (
    <View style={styles.grid}>
      {shown.map(({ employeeId, name }) => (
        <View key={employeeId} style={styles.cell}>
          <View style={styles.face}>
            {speaking && <SpeakingHalo identity={employeeId} size={FACE} />}
            <PersonAvatar employeeId={employeeId} name={name} size={FACE} />
          </View>
          <CallText variant="label" tone="secondary" numberOfLines={1} style={styles.name}>
            {name}
          </CallText>
        </View>
      ))}
      {more > 0 && (
        <View style={styles.cell}>
          <View style={[styles.face, styles.more]}>
            <CallText variant="listTitle">{others}</CallText>
          </View>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { alignItems: 'center', gap: space.xs, paddingVertical: space.l },
  middle: { flex: 1 },
  grid: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignContent: 'center',
    justifyContent: 'center',
    columnGap: space.l,
    rowGap: space.xxl,
  },
  cell: { width: 84, alignItems: 'center', gap: space.m },
  face: { width: FACE, height: FACE },
  name: { maxWidth: 84, textAlign: 'center' },
  more: {
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: FACE / 2,
    backgroundColor: callColor.control,
  },
});
