import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useListGap } from '@/core/busy/pill-room';
import { t } from '@/i18n/locale';
import { color, Pill, type PillTone, radius, space, Text } from '@/ui';
import { Card, DetailHead, Fact } from '@/ui/form';

export type DetailCardProps = {
  /** What kind of item it is. */
  eyebrow: string;
  title: string;
  pills: readonly { label: string; tone: PillTone }[];
  /** When it takes place, line by line. */
  times: readonly string[];
  facts: readonly { label: string; value: string }[];
  /** Parts that can be put away, below the facts. */
  sections?: ReactNode;
  /** The buttons below the card. */
  actions?: ReactNode;
};

/** The page of one item of the calendar. */
export function DetailCard({ eyebrow, title, pills, times, facts, sections, actions }: DetailCardProps) {
  const bottom = useListGap();
  return (
    <ScrollView contentContainerStyle={[styles.page, { paddingBottom: bottom }]}>
      <Card style={styles.card}>
        <DetailHead eyebrow={eyebrow} title={title} />
        <View style={styles.time}>
          <View style={styles.pills}>
            {pills.map((pill) => (
              <Pill key={pill.label} {...pill} />
            ))}
          </View>
          {times.length > 0 && (
            <View>
              <Text variant="label" tone="tertiary">
                {t('时间')}
              </Text>
              {times.map((line) => (
                <Text key={line} variant="listTitle" style={styles.digits}>
                  {line}
                </Text>
              ))}
            </View>
          )}
        </View>
        {facts.map((fact) => (
          <Fact key={fact.label} {...fact} />
        ))}
        {sections ? <View>{sections}</View> : null}
      </Card>
      {actions}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { gap: space.l, padding: space.gutter },
  card: { gap: space.l },
  time: { gap: space.m, padding: space.l, borderRadius: radius.control, backgroundColor: color.bgMuted },
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: space.m },
  digits: { fontVariant: ['tabular-nums'] },
});
