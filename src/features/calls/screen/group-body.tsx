import { StyleSheet, View } from 'react-native';
import type { PhoneCallState } from '@/core/busy/phone-call';
import { useNow } from '@/core/clock';
import { useComingsAloud } from '@/core/media-room/comings-aloud';
import { useSession } from '@/core/session/session';
import { t } from '@/i18n/locale';
import { space } from '@/ui';
import { CallControls } from './call-controls';
import { CallFrame, CallHead } from './call-frame';
import { CallNotes } from './call-notes';
import { FaceGrid } from './face-grid';
import { statusTexts } from './status-texts';
import { TranscriptPanel } from './transcript-panel';

/** A group's call. */
export function GroupBody({ call, onClose }: { call: PhoneCallState; onClose: () => void }) {
  const { phase, callId, groupName, faces, room } = call;
  const isRunning = phase === 'connected' || phase === 'reconnecting';
  const now = useNow(isRunning);
  const { data: session } = useSession();
  useComingsAloud(
    faces.filter(({ employeeId }) => employeeId !== session?.employeeId),
    phase === 'connected',
    { came: (who) => t('{who} 加入了通话', { who }), left: (who) => t('{who} 离开了通话', { who }) },
  );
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

const styles = StyleSheet.create({
  head: { alignItems: 'center', gap: space.xs, paddingVertical: space.l },
  middle: { flex: 1 },
});
