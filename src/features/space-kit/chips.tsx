import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { TASK_REPEAT_LABELS, type TaskRepeat } from '@/contracts/spaces';
import { parseDayKey } from '@/features/work/days/calendar';
import { numericDay } from '@/i18n/date-texts';
import { t, tText } from '@/i18n/locale';
import { color, inOneLine, radius, space, Text, type TextTone } from '@/ui';

type ChipTone = 'neutral' | 'brand' | 'danger';

const INK: Record<ChipTone, TextTone> = { neutral: 'secondary', brand: 'brand', danger: 'danger' };

export type ChipProps = { label: string; tone?: ChipTone; icon?: ReactNode };

/** A small tag that says something about a space or a task. */
export function Chip({ label, tone = 'neutral', icon }: ChipProps) {
  return (
    <View style={[styles.chip, grounds[tone]]}>
      {icon}
      <Text variant="label" tone={INK[tone]} numberOfLines={1} style={styles.label}>
        {label}
      </Text>
    </View>
  );
}

export const ChipIcon = ({
  name,
  tint,
}: {
  name: 'robot-outline' | 'repeat' | 'shield-check-outline';
  tint: string;
}) => <MaterialCommunityIcons name={name} size={11} color={tint} />;

/** Marks a stage that ends only with the owner's word. */
export const ConfirmChip = () => (
  <Chip icon={<ChipIcon name="shield-check-outline" tint={color.textSecondary} />} label={t('负责人确认')} />
);

/** Names the digital staff member that carries out a task. */
export const AiChip = ({ name }: { name: string }) => (
  <View style={styles.ai}>
    <Chip tone="brand" icon={<ChipIcon name="robot-outline" tint={color.brand} />} label={tText(name)} />
  </View>
);

/** "12/5" for a day key, "Dec 5" in English; empty for anything else. */
function instanceDay(key: string | null | undefined): string {
  const day = parseDayKey(key ?? '');
  return day ? numericDay(day, `${day.getMonth() + 1}/${day.getDate()}`) : '';
}

type Repetition = { repeat: TaskRepeat; occursOn?: string | null };

/** How a task repeats, and on which day this one stands. */
export const repeatText = ({ repeat, occursOn }: Repetition): string =>
  inOneLine(t(TASK_REPEAT_LABELS[repeat]), instanceDay(occursOn));

export const RepeatChip = (repetition: Repetition) => (
  <Chip icon={<ChipIcon name="repeat" tint={color.textSecondary} />} label={repeatText(repetition)} />
);

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: space.xs,
    maxWidth: '100%',
    paddingHorizontal: space.m,
    paddingVertical: space.xxs,
    borderRadius: radius.pill,
  },
  label: { flexShrink: 1 },
  ai: { flexShrink: 1, maxWidth: 160 },
});

const grounds = StyleSheet.create({
  neutral: { backgroundColor: color.bgMuted },
  brand: { backgroundColor: color.brandSoft },
  danger: { backgroundColor: color.dangerSoft },
});
