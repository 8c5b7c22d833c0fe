import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { MINUTES_SECTIONS, type MinutesContent } from '@/contracts/meeting-records';
import type { MeetingDto } from '@/contracts/meetings';
import { attendeeNames } from '@/features/work/meetings/meeting-rules';
import { formatRange, unplannedStart } from '@/features/work/meetings/meeting-times';
import { t } from '@/i18n/locale';
import { color, radius, space, Text } from '@/ui';
import { Fact } from '@/ui/form';
import { sectionBody } from './minutes-rules';

const NAMES = 6;

/** The meeting that the minutes are of. */
export function MinutesFacts({ meeting }: { meeting: MeetingDto }) {
  const { startAt, endAt, hostName, location, meetingUrl } = meeting;
  const people = attendeeNames(meeting);
  const names = people.slice(0, NAMES).join(t('、'));
  const facts = [
    { label: t('时间'), value: formatRange(startAt, endAt) },
    { label: t('实际开始'), value: unplannedStart(meeting) },
    { label: t('主持人'), value: hostName },
    { label: t('参会人'), value: t('{names} 等 {n}人', { names, n: people.length }) },
    { label: t('会议地点'), value: location },
    { label: t('会议链接'), value: meetingUrl },
  ];
  return (
    <View style={styles.facts}>
      {facts.map(
        ({ label, value }) =>
          value && (
            <Fact
              key={label}
              beside
              label={label}
              value={
                <Text variant="value" tone="secondary" selectable>
                  {value}
                </Text>
              }
            />
          ),
      )}
    </View>
  );
}

const ICONS: Record<keyof MinutesContent, ComponentProps<typeof Ionicons>['name']> = {
  summary: 'document-text-outline',
  decisions: 'checkbox-outline',
  actionItems: 'calendar-outline',
  risks: 'warning-outline',
  nextSteps: 'list-outline',
  notes: 'reader-outline',
};

export const MinutesSections = ({ content }: { content: MinutesContent }) =>
  MINUTES_SECTIONS.map(({ key, label }) => (
    <View key={key} style={styles.section}>
      <View style={styles.heading}>
        <Ionicons name={ICONS[key]} size={18} color={color.brand} />
        <Text variant="listTitle" role="heading">
          {t(label)}
        </Text>
      </View>
      <SectionBody text={content[key]} />
    </View>
  ));

function SectionBody({ text }: { text: string }) {
  const body = sectionBody(text);
  if (body.kind === 'empty') return <Text tone="tertiary">{t('无')}</Text>;
  if (body.kind === 'text') return <Text selectable>{body.text}</Text>;
  return body.items.map((item, index) => (
    <View key={index} style={styles.item}>
      <View style={styles.dot} />
      <Text selectable style={styles.fill}>
        {item}
      </Text>
    </View>
  ));
}

const DOT = 6;

const styles = StyleSheet.create({
  fill: { flex: 1 },
  facts: {
    gap: space.s,
    paddingBottom: space.l,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: color.divider,
  },
  section: { gap: space.m },
  heading: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  item: { flexDirection: 'row', gap: space.m },
  // Level with the middle of the first line.
  dot: { width: DOT, height: DOT, marginTop: 8, borderRadius: radius.pill, backgroundColor: color.brand },
});
