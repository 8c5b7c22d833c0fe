import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { MeetingDto } from '@/contracts/meetings';
import { ActionRow } from '@/features/work/card/card-frame';
import { useDetailScroll } from '@/features/work/detail/detail-scroll.data';
import { PanelState } from '@/features/work/detail/panel-state';
import { meetingPath } from '@/features/work/meetings/meeting-api';
import { attendeesOf, invitationLabel, invitationTone, isPlanned } from '@/features/work/meetings/meeting-rules';
import { formatRange, unplannedStart } from '@/features/work/meetings/meeting-times';
import { useMeeting } from '@/features/work/meetings/meetings.data';
import { itemRepetition } from '@/features/work/repetition/repetition-text';
import { t } from '@/i18n/locale';
import { Button, color, Pill, radius, space, TextLink, useSheet } from '@/ui';
import { Block, Collapsible, DetailHead, type DetailHeadProps, Facts, Replies } from '@/ui/form';
import { modeLabel, statusPills } from '../meeting-cards';
import { openMeetingLink } from '../meeting-link';
import { CancelMeetingSheet, RescheduleSheet } from './host-sheets';
import { InvitationCard } from './invitation-card';
import { useIsUnderWay } from './meeting-writes.data';

/** The part that a card's button leads to. */
type Focus = 'feedback' | undefined;

export const MeetingPanel = ({ id, focus }: { id: string; focus?: Focus }) => (
  <PanelState
    path={meetingPath(id)}
    query={useMeeting(id)}
    missing={t('该会议不存在或你无权查看')}
    failed={t('会议详情加载失败')}
  >
    {(meeting) => <MeetingBody meeting={meeting} focus={focus} />}
  </PanelState>
);

function MeetingBody({ meeting, focus }: { meeting: MeetingDto; focus: Focus }) {
  const { isHost, title, agenda } = meeting;
  return (
    <>
      <DetailHead eyebrow={isHost ? t('我主持') : t('我参与')} title={title} pills={pillsOf(meeting)} />
      <MeetingFacts meeting={meeting} />
      <InvitationCard meeting={meeting} />
      <Attendees meeting={meeting} />
      <Collapsible framed title={t('议程')} empty={t('暂无议程')}>
        {agenda}
      </Collapsible>
      <Feedback meeting={meeting} focus={focus} />
    </>
  );
}

function pillsOf(meeting: MeetingDto): DetailHeadProps['pills'] {
  const mine = meeting.isHost ? null : meeting.myInvitation?.status;
  return [
    ...statusPills(meeting),
    ...(mine ? [{ key: 'mine', label: t(invitationLabel(mine)), tone: invitationTone(mine) ?? 'neutral' }] : []),
  ];
}

function MeetingFacts({ meeting }: { meeting: MeetingDto }) {
  const { startAt, endAt, hostName, location, meetingUrl } = meeting;
  const began = unplannedStart(meeting);
  const facts = [
    { key: 'time', label: began ? t('原定') : t('时间'), value: formatRange(startAt, endAt) },
    { key: 'began', label: t('实际开始'), value: began },
    { key: 'host', label: t('主持人'), value: hostName },
    { key: 'mode', label: t('方式'), value: modeLabel(meeting) },
    { key: 'location', label: t('地点'), value: location },
    { key: 'link', label: t('会议链接'), value: meetingUrl && <MeetingLink link={meetingUrl} /> },
    { key: 'recurrence', label: t('重复'), value: itemRepetition(meeting) },
  ];
  return <Facts items={facts.filter(({ value }) => value)} />;
}

const MeetingLink = ({ link }: { link: string }) => (
  <TextLink variant="body" label={link} onPress={() => void openMeetingLink(link, { inApp: true })} />
);

const Attendees = ({ meeting }: { meeting: MeetingDto }) => (
  <Block title={t('参会人')}>
    <View aria-label={t('参会邀请确认状态')} style={styles.attendees}>
      <Pill label={`${meeting.hostName} ${t('主持人')}`} tone="completed" />
      {attendeesOf(meeting).map(({ invitationId, name, status }) => (
        <Pill key={invitationId} label={`${name} ${t(invitationLabel(status))}`} tone={invitationTone(status)} />
      ))}
    </View>
  </Block>
);

/** What the guests answered in place of a yes, and what the host can do about it. */
function Feedback({ meeting, focus }: { meeting: MeetingDto; focus: Focus }) {
  const { isHost, overdue } = meeting;
  const scrollTo = useDetailScroll();
  const isShown = useRef(false);
  const sheet = useSheet<'move' | 'cancel'>();
  const isBusy = useIsUnderWay(meeting);
  const said = attendeesOf(meeting).flatMap(({ invitationId, name, status: answer, feedback }) =>
    feedback?.trim() ? { key: invitationId, name, meta: t(invitationLabel(answer)), text: feedback.trim() } : [],
  );
  const show = (y: number) => {
    if (focus === 'feedback' && !isShown.current) scrollTo(y);
    isShown.current = true;
  };
  const Sheet = sheet.subject === 'cancel' ? CancelMeetingSheet : RescheduleSheet;
  return (
    <View onLayout={({ nativeEvent }) => show(nativeEvent.layout.y)} style={focus === 'feedback' && styles.framed}>
      <Block title={t('反馈记录')}>
        <Replies items={said} empty={t('暂无参会反馈')} />
        {isHost && isPlanned(meeting) && (
          <ActionRow>
            <Button
              compact
              variant={said.length || overdue ? 'primary' : 'secondary'}
              label={overdue ? t('改期') : t('调整时间')}
              disabled={isBusy}
              onPress={() => sheet.open('move')}
            />
            <Button
              compact
              variant="danger"
              label={t('取消会议')}
              disabled={isBusy}
              onPress={() => sheet.open('cancel')}
            />
          </ActionRow>
        )}
      </Block>
      {sheet.subject && <Sheet key={sheet.key} meeting={meeting} visible={sheet.visible} onClose={sheet.close} />}
    </View>
  );
}

const styles = StyleSheet.create({
  attendees: { flexDirection: 'row', flexWrap: 'wrap', gap: space.m },
  framed: { borderWidth: 1.5, borderColor: color.brand, borderRadius: radius.card },
});
