import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { PhoneCallState } from '@/core/busy/phone-call';
import { useNow } from '@/core/clock';
import { HALO_RIM } from '@/core/media-room/speaking-halo';
import { t } from '@/i18n/locale';
import { space } from '@/ui';
import { CallControls, RingingControls } from './call-controls';
import { CallFrame, CallHead } from './call-frame';
import { CallNotes } from './call-notes';
import { Face } from './ringing-face';
import { statusTexts } from './status-texts';
import { TranscriptPanel } from './transcript-panel';

/** A call of two people. */
export function CallBody({ call, onClose }: { call: PhoneCallState; onClose: () => void }) {
  const { phase, peer, callId, direction, answeredAt } = call;
  const isRinging = phase === 'dialing' || phase === 'ringing' || phase === 'incoming';
  const isRunning = phase === 'connected' || phase === 'reconnecting';
  const isAnswered = answeredAt !== null && !isRinging;
  const now = useNow(isRunning);
  const transcriptShown = call.transcriptOpen && isAnswered && phase !== 'ended';
  const head = { name: peer?.name ?? '', isTimer: phase === 'connected', ...statusTexts(call, now) };
  const neverAnswered = direction === 'incoming' && answeredAt === null;
  const controls =
    phase === 'incoming' || (phase === 'ended' && neverAnswered) ? (
      <RingingControls call={call} />
    ) : (
      <CallControls
        call={call}
        isTalking={isAnswered}
        transcriptShown={transcriptShown}
        hasTranscript={isAnswered && phase !== 'ended'}
        leave={isAnswered ? t('挂断') : t('取消')}
      />
    );
  return (
    <CallFrame call={call} onClose={onClose} controls={controls}>
      {transcriptShown ? (
        <View style={styles.row}>
          <Face call={call} size={44} />
          <View style={styles.beside}>
            <CallHead {...head} small />
          </View>
        </View>
      ) : (
        <View style={styles.head}>
          <View style={styles.air} />
          <LargeFace call={call} ringing={isRinging} />
          <CallHead {...head} />
          <CallNotes call={call} />
        </View>
      )}
      <View style={styles.middle}>{transcriptShown && callId && <TranscriptPanel callId={callId} />}</View>
      {transcriptShown && <CallNotes call={call} compact />}
    </CallFrame>
  );
}

const FACE = 120;
/** Nobody is recognised by less. */
const LEAST_FACE = 40;

/** Gives way, too, where what people read and press needs the room. */
function LargeFace({ call, ringing }: { call: PhoneCallState; ringing: boolean }) {
  const [room, setRoom] = useState(FACE);
  return (
    <View onLayout={({ nativeEvent: { layout } }) => setRoom(layout.height)} style={styles.face}>
      {room >= LEAST_FACE && <Face call={call} size={room} ringing={ringing} />}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexShrink: 1, alignItems: 'center', gap: space.m },
  /** Gives way first on a small screen. */
  air: { height: 48, flexShrink: 100 },
  face: { height: FACE, flexShrink: 1, marginBottom: space.xxl },
  // Clear of the halo of whoever speaks.
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: HALO_RIM + space.m,
    paddingHorizontal: HALO_RIM,
    paddingVertical: HALO_RIM + space.m,
  },
  beside: { flex: 1 },
  middle: { flex: 1 },
});
