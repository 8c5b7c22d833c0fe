import Ionicons from '@expo/vector-icons/Ionicons';
import { router, Stack } from 'expo-router';
import type { MeetingDto } from '@/contracts/meetings';
import type { ScheduleDto } from '@/contracts/schedules';
import { openDetail, openMeeting } from '@/core/links/navigation';
import { kindName } from '@/features/messages/kind-name';
import { isApprovalProjection, isEditable, kindOf } from '@/features/work/days/schedule-items';
import { useMeeting } from '@/features/work/meetings/meetings.data';
import { itemRepetition } from '@/features/work/repetition/repetition-text';
import { t, tText } from '@/i18n/locale';
import { Button, color, IconButton, type PillTone, Text, TextLink, useSheet } from '@/ui';
import { Collapsible } from '@/ui/form';
import { TIME_STATE_TONES } from '../calendar/event-row';
import { useItemState } from '../calendar/item-state.data';
import { detailTime, titleOf } from '../calendar/schedule-texts';
import { DetailCard } from './detail-card';
import { RemoveSheet } from './remove-sheet';

/** Where an item comes from, and the way there. */
type Source = { eyebrow: string; line: string; action?: string; open?: () => void };

function sourceOf(item: ScheduleDto): Source {
  const { sourceMeetingId: meetingId, sourceApprovalId: approvalId } = item;
  if (kindOf(item) === 'meeting')
    return {
      eyebrow: kindName('会议投影'),
      line: t('会议对象 · 日程投影'),
      action: t('查看会议'),
      open: meetingId ? () => openMeeting(meetingId) : undefined,
    };
  if (isApprovalProjection(item))
    return {
      eyebrow: t('审批同步'),
      line: t('审批单 · 日程投影'),
      action: t('查看审批'),
      open: approvalId ? () => openDetail('approval', approvalId) : undefined,
    };
  return { eyebrow: kindName('普通日程'), line: t('日程对象 · 普通日程') };
}

function factsOf(item: ScheduleDto, meeting: MeetingDto | undefined) {
  const people = meeting ? [meeting.hostName, ...meeting.participants.map(({ name }) => name)] : [];
  const facts = [
    { label: t('主持人'), value: meeting?.hostName },
    { label: t('地点/方式'), value: item.location },
    { label: t('参会人'), value: people.filter(Boolean).join(t('、')) },
    { label: t('重复'), value: itemRepetition(item) },
  ];
  return facts.flatMap(({ label, value }) => (value ? { label, value } : []));
}

function useStatePill(item: ScheduleDto): { label: string; tone: PillTone } {
  const state = useItemState(item);
  if (item.status === 'cancelled') return { label: t('已取消'), tone: 'cancelled' };
  return { label: t(state.label), tone: TIME_STATE_TONES[state.key] };
}

/** An entry of one's own, or the calendar's copy of a meeting or an approval. */
export function ItemDetail({ item }: { item: ScheduleDto }) {
  const { data: meeting } = useMeeting(item.sourceMeetingId ?? '');
  const removal = useSheet<'remove'>();
  const statePill = useStatePill(item);
  const source = sourceOf(item);
  const isMeeting = kindOf(item) === 'meeting';
  const editable = isEditable(item);
  const written = isApprovalProjection(item) ? tText(item.description) : item.description;
  const description = (isMeeting && meeting?.agenda) || written;

  return (
    <>
      <Stack.Screen options={{ headerRight: editable ? () => <EditButton id={item.id} /> : undefined }} />
      <DetailCard
        eyebrow={source.eyebrow}
        title={titleOf(item)}
        pills={[
          statePill,
          ...(isApprovalProjection(item) ? [{ label: kindName('审批'), tone: 'neutral' as const }] : []),
        ]}
        times={detailTime(item)}
        facts={factsOf(item, meeting)}
        sections={
          <>
            <Collapsible title={isMeeting ? t('会议说明') : t('日程说明')} empty={t('暂无说明')}>
              {description}
            </Collapsible>
            <Collapsible title={t('来源')}>
              {source.open ? (
                <TextLink variant="body" label={source.line} onPress={source.open} />
              ) : (
                <Text>{source.line}</Text>
              )}
            </Collapsible>
          </>
        }
        actions={
          <>
            {source.action && source.open && (
              <Button
                variant="secondary"
                label={source.action}
                icon={<Ionicons name="open-outline" size={16} color={color.textPrimary} />}
                onPress={source.open}
              />
            )}
            {editable && <Button variant="danger" label={t('删除日程')} onPress={() => removal.open('remove')} />}
          </>
        }
      />
      <RemoveSheet key={removal.key} item={item} visible={removal.visible} onClose={removal.close} />
    </>
  );
}

const EditButton = ({ id }: { id: string }) => (
  <IconButton
    label={t('编辑日程')}
    icon={<Ionicons name="pencil" size={20} color={color.textPrimary} />}
    onPress={() => router.push({ pathname: '/schedules/[id]/edit', params: { id } })}
  />
);
