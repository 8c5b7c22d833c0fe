import Ionicons from '@expo/vector-icons/Ionicons';
import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { MEETING_MODE_LABELS, type MeetingDto } from '@/contracts/meetings';
import {
  attendeePeople,
  isCalledOff,
  meetingStatusLabel,
  meetingStatusTone,
  providerName,
} from '@/features/work/meetings/meeting-rules';
import { formatRange, unplannedStart } from '@/features/work/meetings/meeting-times';
import { itemRepetition } from '@/features/work/repetition/repetition-text';
import { clock } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { Button, color, Pill, type PillTone, Spread, space, Text } from '@/ui';
import { Card } from '@/ui/form';
import { openMeetingLink } from './meeting-link';
import { AttendeeStack } from './page/attendee-stack';
import { FactRow } from './page/card-parts';

type IconName = ComponentProps<typeof Ionicons>['name'];
const icon = (name: IconName) => <Ionicons name={name} size={16} color={color.textTertiary} />;

export function modeLabel({ mode, provider }: MeetingDto): string {
  const label = t(MEETING_MODE_LABELS[mode]);
  return mode === 'online' && provider ? `${label} · ${t(providerName(provider))}` : label;
}

type StatusPill = { key: string; label: string; tone: PillTone };

/** Where a meeting stands, and whether it should have been held. */
export const statusPills = ({ status, overdue }: MeetingDto): StatusPill[] => [
  { key: 'status', label: t(meetingStatusLabel(status)), tone: meetingStatusTone(status) ?? 'neutral' },
  ...(overdue ? [{ key: 'overdue', label: t('已逾期'), tone: 'overdue' as const }] : []),
];

function TitleRow({ meeting }: { meeting: MeetingDto }) {
  const { title, room } = meeting;
  const pills = statusPills(meeting);
  if (room?.live)
    pills.push({ key: 'live', label: t('进行中 · {n} 人', { n: room.participantCount }), tone: 'progress' });
  return (
    <View style={styles.head}>
      <Text variant="dialogTitle" role="heading" selectable style={styles.title}>
        {title}
      </Text>
      <View style={styles.pills}>
        {pills.map(({ key, ...pill }) => (
          <View key={key}>
            <Pill {...pill} />
          </View>
        ))}
      </View>
    </View>
  );
}

export type MeetingHeaderCardProps = {
  meeting: MeetingDto;
  /** Offers to move what nobody has held in time. */
  onReschedule?: () => void;
  isBusy?: boolean;
};

/** All that is known of a meeting. */
export function MeetingHeaderCard({ meeting, onReschedule, isBusy }: MeetingHeaderCardProps) {
  const { mode, startAt, endAt, location, meetingUrl, hostName, recurrenceLabel, agenda } = meeting;
  const range = formatRange(startAt, endAt);
  const began = unplannedStart(meeting);
  const people = attendeePeople(meeting);
  return (
    <Card style={styles.card}>
      <TitleRow meeting={meeting} />
      <View style={styles.mode}>
        <View>
          <Pill label={modeLabel(meeting)} tone={mode === 'online' ? 'request' : 'neutral'} />
        </View>
        {onReschedule && (
          <Button
            compact
            variant="secondary"
            label={t('改期')}
            icon={<MaterialCommunityIcons name="calendar-clock-outline" size={16} color={color.textPrimary} />}
            disabled={isBusy}
            onPress={onReschedule}
          />
        )}
      </View>
      <View>
        <FactRow icon={icon('time-outline')} label={t('时间')} value={began ? t('原定 {range}', { range }) : range} />
        {began && <FactRow icon={icon('play-outline')} label={t('实际开始')} value={began} />}
        {location ? <FactRow icon={icon('location-outline')} label={t('地点')} value={location} /> : null}
        {meetingUrl ? (
          <FactRow
            icon={icon('link-outline')}
            label={t('会议链接')}
            value={meetingUrl}
            onPress={() => void openMeetingLink(meetingUrl)}
          />
        ) : null}
        <FactRow icon={icon('person-outline')} label={t('主持人')} value={hostName} />
        {recurrenceLabel ? (
          <FactRow icon={icon('repeat-outline')} label={t('重复')} value={itemRepetition(meeting)} />
        ) : null}
        <Spread
          style={styles.attendees}
          start={
            <View style={styles.label}>
              {icon('people-outline')}
              <Text tone="secondary">{t('参会人')}</Text>
            </View>
          }
          end={<AttendeeStack people={people} total={people.length} />}
        />
      </View>
      {agenda ? <Note label={t('会议说明')}>{agenda}</Note> : null}
      {isCalledOff(meeting) && meeting.cancelReason ? <Note label={t('取消理由')}>{meeting.cancelReason}</Note> : null}
    </Card>
  );
}

const Note = ({ label, children }: { label: string; children: ReactNode }) => (
  <View style={styles.note}>
    <Text variant="label" tone="tertiary">
      {label}
    </Text>
    <Text selectable>{children}</Text>
  </View>
);

/** What to know of a meeting while one is in it. */
export function MeetingSummaryCard({ meeting }: { meeting: MeetingDto }) {
  const { startAt, endAt, location } = meeting;
  const people = attendeePeople(meeting);
  const times = `${clock(startAt)} – ${clock(endAt)}`;
  return (
    <Card style={styles.card}>
      <TitleRow meeting={meeting} />
      <View style={styles.label}>
        {icon('time-outline')}
        <Text tone="secondary" numberOfLines={1} style={styles.line}>
          {location ? `${times} · ${location}` : times}
        </Text>
      </View>
      <AttendeeStack people={people} total={people.length} />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: space.l },
  head: { flexDirection: 'row', gap: space.l },
  title: { flex: 1 },
  pills: { alignItems: 'flex-end', gap: space.xs },
  mode: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 32, gap: space.l },
  attendees: { minHeight: 40 },
  label: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  line: { flexShrink: 1 },
  note: {
    gap: space.xs,
    paddingTop: space.l,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: color.divider,
  },
});
