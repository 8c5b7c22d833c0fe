import { t } from '@/i18n/locale';
import { Input, type InputProps } from '@/ui';
import { parsePercent } from './percent';

/** How far something is. */
export const PercentInput = ({ value, newer, ...input }: Omit<InputProps, 'value'> & { value: string }) => (
  <Input
    selectTextOnFocus
    keyboardType="number-pad"
    maxLength={3}
    label={t('完成进度')}
    value={value}
    error={parsePercent(value) === null ? '0–100' : null}
    newer={newer && `${newer}%`}
    {...input}
  />
);
