import Ionicons from '@expo/vector-icons/Ionicons';
import { router, Stack } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { MinutesDto } from '@/contracts/meeting-records';
import type { MeetingDto } from '@/contracts/meetings';
import { PillRoom } from '@/core/busy/pill-room';
import { StrandedText } from '@/core/form/stranded-text';
import { shownOf } from '@/core/query/load-state';
import { OfflineBanner } from '@/core/socket/offline-banner';
import { pipelineBusy, transcriptBusy } from '@/features/work/meetings/meeting-rules';
import { useMeeting } from '@/features/work/meetings/meetings.data';
import { t } from '@/i18n/locale';
import { Button, color, IconButton, Pill, space, Text, usePullToRefresh } from '@/ui';
import { Card } from '@/ui/form';
import { useMeetingRealtime } from '../meeting-live.data';
import { MeetingLoad } from '../meeting-load';
import { AiProcessingCard } from '../page/ai-processing-card';
import { BottomBar } from '../page/bottom-bar';
import { useMinutes } from './minutes.data';
import { MinutesFacts, MinutesSections } from './minutes-body';
import { minutesPlace } from './minutes-editor';
import { minutesHasContent } from './minutes-rules';
import { useMinutesWrites } from './minutes-writes.data';

/** What a meeting came to: a draft of its host's first, then published to everybody who took part. */
export function MinutesPage({ id }: { id: string }) {
  useMeetingRealtime(id, { transcript: false });
  const meeting = useMeeting(id);
  const minutes = useMinutes(id);
  const loads = [meeting, minutes];
  const [shownMeeting, shownMinutes] = [shownOf(meeting), shownOf(minutes)];
  if (!shownMeeting || !shownMinutes) return <MeetingLoad id={id} query={loads} />;
  const refresh = () => Promise.all(loads.map(({ refetch }) => refetch()));
  return <Minutes meeting={shownMeeting} minutes={shownMinutes} onRefresh={refresh} />;
}

type MinutesProps = { meeting: MeetingDto; minutes: MinutesDto; onRefresh: () => Promise<unknown> };

function Minutes({ meeting, minutes, onRefresh }: MinutesProps) {
  const { id, title, isHost } = meeting;
  const { publishedAt, publishedContent, transcript, tasksGeneratedAt } = minutes;
  const isPublished = publishedAt !== null;
  const content = (isPublished && publishedContent) || minutes.content;
  const hasContent = minutesHasContent(content);
  const isBusy = pipelineBusy(meeting);
  const canEdit = isHost && !isPublished && !isBusy;
  const refreshControl = usePullToRefresh(onRefresh);
  const { running, isAsking, draft, publish } = useMinutesWrites(id, minutes.content);
  useWhenDone(isBusy, onRefresh);

  const edit = () => router.push({ pathname: '/meetings/[id]/minutes-edit', params: { id } });
  const openTasks = () => router.push({ pathname: '/meetings/[id]/task-drafts', params: { id } });
  // What is written while the assistant writes would be replaced.
  const isFree = running === undefined && !isAsking;
  const drafting = canEdit &&
    Boolean(transcript?.trim()) && {
      label: running === 'draft' ? t('生成中…') : t('生成纪要草稿'),
      loading: running === 'draft',
      disabled: !isFree,
      onPress: () => void draft(),
    };
  return (
    <View style={styles.fill}>
      <Stack.Screen options={{ headerRight: canEdit && isFree ? () => <EditButton onPress={edit} /> : undefined }} />
      <OfflineBanner />
      <ScrollView refreshControl={refreshControl} contentContainerStyle={styles.page}>
        {isBusy && <AiProcessingCard step={transcriptBusy(meeting) ? t('正在整理转写…') : t('生成会议纪要草稿…')} />}
        {isPublished && <StrandedText at={minutesPlace(id)} record={content} />}
        <Card style={styles.card}>
          <View style={styles.head}>
            <Text variant="dialogTitle" role="heading" selectable style={styles.fill}>
              {title}
            </Text>
            <Pill label={isPublished ? t('已发布') : t('草稿')} tone={isPublished ? 'completed' : 'neutral'} />
          </View>
          <MinutesFacts meeting={meeting} />
          {hasContent ? (
            <MinutesSections content={content} />
          ) : (
            <View style={styles.empty}>
              <Ionicons name="document-text-outline" size={32} color={color.textTertiary} />
              <Text tone="tertiary">{t('还没有纪要草稿')}</Text>
              {canEdit && (
                <View style={styles.buttons}>
                  {drafting && <Button compact {...drafting} />}
                  <Button compact variant="secondary" label={t('编辑纪要')} disabled={!isFree} onPress={edit} />
                </View>
              )}
            </View>
          )}
        </Card>
        <PillRoom />
      </ScrollView>
      {isHost && (
        <BottomBar
          actions={[
            isPublished && {
              label: tasksGeneratedAt ? t('查看会后任务追踪') : t('生成会后任务'),
              icon: <Ionicons name="list-outline" size={18} color={color.textInverse} />,
              onPress: openTasks,
            },
            hasContent && drafting && { ...drafting, variant: 'secondary' },
            canEdit && {
              label: running === 'publish' ? t('发布中…') : t('发布纪要'),
              icon: <Ionicons name="send-outline" size={16} color={color.textInverse} />,
              loading: running === 'publish',
              disabled: !hasContent || !isFree,
              onPress: () => void publish(),
            },
          ]}
        />
      )}
    </View>
  );
}

/** The draft that the site was working on is there. */
function useWhenDone(isBusy: boolean, run: () => unknown) {
  const onDone = useEffectEvent(run);
  const wasBusy = useRef(isBusy);
  useEffect(() => {
    if (wasBusy.current && !isBusy) onDone();
    wasBusy.current = isBusy;
  }, [isBusy]);
}

const EditButton = ({ onPress }: { onPress: () => void }) => (
  <IconButton
    label={t('编辑纪要')}
    icon={<Ionicons name="pencil" size={20} color={color.textPrimary} />}
    onPress={onPress}
  />
);

const styles = StyleSheet.create({
  fill: { flex: 1 },
  page: { gap: space.l, padding: space.gutter },
  card: { gap: space.xl },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: space.l },
  empty: { alignItems: 'center', gap: space.l, paddingVertical: space.xxl },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: space.l },
});
