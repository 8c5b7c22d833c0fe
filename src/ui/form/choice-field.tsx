import { useState } from 'react';
import type { ChoiceProps } from '../option';
import { OptionSheet } from '../option-sheet';
import { SelectField, type SelectFieldProps } from './select-field';

export type ChoiceFieldProps<Value> = ChoiceProps<Value> &
  Omit<SelectFieldProps, 'value' | 'onPress'> & {
    /** How the value is called here, if not as among the options. */
    shown?: string;
    disabled?: boolean;
  };

/** A field whose value is chosen from a sheet of options. */
export function ChoiceField<Value>(props: ChoiceFieldProps<Value>) {
  const { options, value, onChange, shown, disabled, ...field } = props;
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <SelectField
        {...field}
        value={shown ?? options.find((option) => option.value === value)?.label}
        onPress={disabled ? undefined : () => setIsOpen(true)}
      />
      <OptionSheet
        visible={isOpen}
        onClose={() => setIsOpen(false)}
        title={field.label}
        options={options}
        value={value}
        onSelect={onChange}
      />
    </>
  );
}
