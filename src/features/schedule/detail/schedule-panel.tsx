import { router } from 'expo-router';
import type { BusinessCardDto } from '@/contracts/cards';
import type { ScheduleDto } from '@/contracts/schedules';
import { useLiveCard } from '@/features/cards/cards.data';
import { kindName } from '@/features/messages/kind-name';
import { cardKeys } from '@/features/work/cache-keys';
import { ActionRow } from '@/features/work/card/card-frame';
import { useObjectRefresh } from '@/features/work/detail/object-refresh.data';
import { PanelState } from '@/features/work/detail/panel-state';
import { viewerTargetFromHref } from '@/features/work/detail-types';
import { openCardHrefFromSheet, openMeetingFromSheet } from '@/features/work/openers.data';
import { t } from '@/i18n/locale';
import { Button } from '@/ui';
import { DetailHead, Facts } from '@/ui/form';
import { itemPath } from '../entry/schedule-body';
import { useCachedSchedule } from '../schedule.data';
import { CardButtons, cardParts } from './card-parts';

export function SchedulePanel({ id }: { id: string }) {
  const query = useLiveCard({ type: 'schedule', id });
  useObjectRefresh('schedule', id, cardKeys.live('schedule', id));
  // The card leaves out where an entry comes from; the calendar's lists may know.
  const item = useCachedSchedule(id);
  return (
    <PanelState
      path={itemPath({ id })}
      query={query}
      missing={t('该日程不存在或你无权查看')}
      failed={t('日程详情加载失败')}
    >
      {(card) => <ScheduleBody card={card} item={item} />}
    </PanelState>
  );
}

/** Keys for `t`. */
const EYEBROWS: Partial<Record<string, string>> = { meeting: '会议', approval: '审批同步' };

type ScheduleBodyProps = { card: BusinessCardDto; item: ScheduleDto | undefined };

function ScheduleBody({ card, item }: ScheduleBodyProps) {
  const { title, status, time, facts } = cardParts(card);
  const description = item?.description;
  const isNew = description && !card.fields.some(({ value }) => value === description);
  return (
    <>
      <DetailHead eyebrow={kindName(EYEBROWS[item?.source ?? ''] ?? '普通日程')} title={title} pills={[status]} />
      <Facts items={[...(time ? [{ key: 'time', label: t('时间'), value: time }] : []), ...facts]} />
      {isNew ? <Facts items={[{ key: 'description', label: t('说明'), value: description }]} /> : null}
      <ScheduleActions card={card} item={item} />
    </>
  );
}

function ScheduleActions({ card, item }: ScheduleBodyProps) {
  const meetingId = item?.source === 'meeting' ? item.sourceMeetingId : null;
  const approvalId = item?.source === 'approval' ? item.sourceApprovalId : null;
  // On the card in a chat, one of them leads here.
  const actions = card.actions.filter(({ href }) => !href || viewerTargetFromHref(href)?.id !== card.objectId);
  if (!actions.length && !meetingId && !approvalId) return null;
  return (
    <ActionRow>
      <CardButtons compact card={card} actions={actions} onFollow={openCardHrefFromSheet} />
      {meetingId ? (
        <Button compact variant="secondary" label={t('查看会议')} onPress={() => openMeetingFromSheet(meetingId)} />
      ) : null}
      {approvalId ? (
        <Button
          compact
          variant="secondary"
          label={t('查看审批')}
          onPress={() => router.setParams({ type: 'approval', id: approvalId })}
        />
      ) : null}
    </ActionRow>
  );
}
