import { Pressable, StyleSheet } from 'react-native';
import { MEMORY_SECTIONS, type MemorySection } from '@/contracts/memory';
import { t } from '@/i18n/locale';
import { color, radius, SidewaysScroller, space, Text } from '@/ui';

type SectionChipsProps = { value: MemorySection; onChange: (section: MemorySection) => void };

/** Where an item belongs. */
export const SectionChips = ({ value, onChange }: SectionChipsProps) => (
  <SidewaysScroller role="radiogroup" aria-label={t('分类')} contentContainerStyle={styles.chips}>
    {MEMORY_SECTIONS.map(({ key, label }) => {
      const isChosen = key === value;
      return (
        <Pressable
          key={key}
          role="radio"
          aria-checked={isChosen}
          hitSlop={{ top: 6, bottom: 6 }}
          onPress={() => onChange(key)}
          style={[styles.chip, isChosen && styles.chosen]}
        >
          <Text variant="label" tone={isChosen ? 'brand' : 'secondary'} style={isChosen && styles.bold}>
            {t(label)}
          </Text>
        </Pressable>
      );
    })}
  </SidewaysScroller>
);

const styles = StyleSheet.create({
  chips: { gap: space.m },
  chip: {
    justifyContent: 'center',
    minHeight: 32,
    paddingHorizontal: space.l,
    borderRadius: radius.pill,
    borderWidth: 1,
    borderColor: color.border,
    backgroundColor: color.surface,
  },
  chosen: { borderColor: color.brand, backgroundColor: color.brandSoft },
  bold: { fontWeight: '600' },
});
