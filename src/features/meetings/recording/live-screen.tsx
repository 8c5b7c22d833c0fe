import Ionicons from '@expo/vector-icons/Ionicons';
import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import { Stack } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import type { MeetingDto } from '@/contracts/meetings';
import { useRecorderStore } from '@/core/busy/meeting-recording';
import { usePillRoom } from '@/core/busy/pill-room';
import { useCloseScreen } from '@/core/links/close-screen';
import { shownOf } from '@/core/query/load-state';
import { OfflineBanner } from '@/core/socket/offline-banner';
import {
  isRunning,
  pipelineBusy,
  recordingControls,
  transcriptBusy,
  wasHeld,
} from '@/features/work/meetings/meeting-rules';
import { useMeeting, useTranscript } from '@/features/work/meetings/meetings.data';
import { t } from '@/i18n/locale';
import { color, space, Text } from '@/ui';
import { Card } from '@/ui/form';
import { useHolding } from '../detail/meeting-writes.data';
import { useIsLow, useIsShort, useIsSideways } from '../low-screen.data';
import { MeetingSummaryCard } from '../meeting-cards';
import { type MeetingLive, useMeetingRealtime } from '../meeting-live.data';
import { MeetingLoad } from '../meeting-load';
import { AiProcessingCard } from '../page/ai-processing-card';
import { BottomBar } from '../page/bottom-bar';
import { SectionTitle } from '../page/card-parts';
import { RecordingMark } from '../transcript/recording-mark';
import { recordedSoFar, recordingState } from '../transcript/recording-state';
import { TranscriptFeed } from '../transcript/transcript-lines';
import { mergeTranscript } from '../transcript/transcript-rows';
import { useAutomaticStart, useRecorderOf, useWhyEmpty } from './live-meeting.data';
import { RecorderControls } from './recorder-controls';

type LiveMeetingScreenProps = {
  id: string;
  /** Begins to record at once. */
  start: boolean;
};

/** A meeting on site while it is held, with its words as they are said. Its host records it here. */
export function LiveMeetingScreen({ id, start }: LiveMeetingScreenProps) {
  const query = useMeeting(id);
  const meeting = shownOf(query);
  if (!meeting) return <MeetingLoad id={id} query={query} failed={t('会议详情加载失败')} />;
  return <LiveMeeting meeting={meeting} start={start} />;
}

/** Keeps the pill of anything else that goes on clear of the recorder's buttons. */
function useRoomBelow(id: string): number {
  const pillRoom = usePillRoom();
  const isRecordedHere = useRecorderStore(({ meetingId }) => meetingId === id);
  return isRecordedHere ? space.gutter : Math.max(space.gutter, pillRoom);
}

function LiveMeeting({ meeting, start }: { meeting: MeetingDto; start: boolean }) {
  const { id, isHost } = meeting;
  const { running, end } = useHolding(meeting, { onEnded: useCloseScreen() });
  useAutomaticStart(meeting, start);
  const live = useMeetingRealtime(id);
  const paddingBottom = useRoomBelow(id);
  return (
    <View style={styles.fill}>
      <Stack.Screen
        options={{
          title: wasHeld(meeting) ? t('转写记录') : t('会议进行中'),
          gestureEnabled: !isRunning(meeting),
        }}
      />
      <OfflineBanner />
      <View style={[styles.page, { paddingBottom }]}>
        <Summary meeting={meeting} />
        {pipelineBusy(meeting) ? (
          <AiProcessingCard step={transcriptBusy(meeting) ? t('正在整理转写…') : t('生成会议纪要草稿…')} />
        ) : (
          <Recording meeting={meeting} live={live} />
        )}
      </View>
      <BottomBar
        actions={[
          isHost &&
            isRunning(meeting) && {
              label: t('结束会议'),
              icon: <Ionicons name="stop" size={18} color={color.textInverse} />,
              loading: running === 'complete',
              disabled: running !== undefined,
              onPress: () => void end(),
            },
        ]}
      />
    </View>
  );
}

/** As much of the meeting as leaves room for what is said in it. */
function Summary({ meeting }: { meeting: MeetingDto }) {
  const isLow = useIsLow();
  const isShort = useIsShort();
  if (isLow) return null;
  if (!isShort) return <MeetingSummaryCard meeting={meeting} />;
  return (
    <Text variant="listTitle" role="heading" numberOfLines={1}>
      {meeting.title}
    </Text>
  );
}

/** What has been said, and the recorder below it. */
function Recording({ meeting, live }: { meeting: MeetingDto; live: MeetingLive }) {
  const { id } = meeting;
  const { data: stored = [] } = useTranscript(id);
  const whyEmpty = useWhyEmpty(meeting);
  const { phase, seconds } = useRecorderOf(id);
  const known = recordedSoFar(meeting, live);
  const state = recordingState(meeting, known, { phase, meetingId: id });
  const isLocal = phase === 'recording' || phase === 'reconnecting';
  const isSideways = useIsSideways();
  const isShort = useIsShort();
  return (
    <Card padded={false} style={[styles.card, isSideways && styles.beside]}>
      <View style={styles.fill}>
        <View style={styles.title}>
          <SectionTitle
            icon={<Ionicons name="chatbox-ellipses-outline" size={18} color={color.brand} />}
            title={t('实时转写')}
            right={state && phase !== 'starting' && <RecordingMark {...state} />}
          />
        </View>
        <View style={styles.fill}>
          <TranscriptFeed
            lines={mergeTranscript(stored, live.live)}
            empty={
              <View style={styles.empty}>
                {!isShort && <MaterialCommunityIcons name="microphone-outline" size={32} color={color.textTertiary} />}
                <Text variant="value" tone="tertiary" style={styles.centred}>
                  {whyEmpty}
                </Text>
              </View>
            }
          />
        </View>
      </View>
      {recordingControls(meeting) && (
        <RecorderControls meeting={meeting} phase={phase} seconds={isLocal ? seconds : known} />
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  page: { flex: 1, gap: space.l, padding: space.gutter },
  card: { flex: 1 },
  beside: { flexDirection: 'row', paddingRight: space.gutter },
  title: { paddingHorizontal: space.gutter, paddingTop: space.l },
  empty: { alignItems: 'center', gap: space.l, paddingHorizontal: space.xxl },
  centred: { textAlign: 'center' },
});
