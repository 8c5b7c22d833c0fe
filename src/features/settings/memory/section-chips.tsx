import { MEMORY_SECTIONS, type MemorySection } from '@/contracts/memory';
import { t } from '@/i18n/locale';
import { Segmented } from '@/ui/form';

type SectionChipsProps = { value: MemorySection; onChange: (section: MemorySection) => void };

/** Where an item belongs. */
export const SectionChips = (props: SectionChipsProps) => (
  <Segmented
    look="chips"
    label={t('分类')}
    options={MEMORY_SECTIONS.map(({ key, label }) => ({ value: key, label: t(label) }))}
    {...props}
  />
);
