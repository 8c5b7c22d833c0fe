import { useState } from 'react';
import { useChosenName } from '@/features/people/person-status.data';
import { SelectField, type SelectFieldProps } from '@/ui/form';
import { PersonPickerSheet, type PersonPickerSheetProps } from './person-picker-sheet';

export type PersonFieldProps = Pick<
  PersonPickerSheetProps,
  'people' | 'query' | 'first' | 'searchLabel' | 'selectedId' | 'onSelect'
> &
  Omit<SelectFieldProps, 'value' | 'onPress'> & {
    /** How the person is called here, if not by their name. */
    shown?: string | null;
    disabled?: boolean;
  };

/** A field that holds one person, chosen from a sheet. */
export function PersonField({ shown, disabled, ...props }: PersonFieldProps) {
  const { people, query, first, searchLabel, selectedId, onSelect, ...field } = props;
  const [isOpen, setIsOpen] = useState(false);
  const value = useChosenName(selectedId, shown ?? people?.find(({ id }) => id === selectedId)?.name);
  return (
    <>
      <SelectField {...field} value={value} onPress={disabled ? undefined : () => setIsOpen(true)} />
      <PersonPickerSheet
        visible={isOpen}
        onClose={() => setIsOpen(false)}
        title={field.label}
        people={people}
        query={query}
        first={first}
        searchLabel={searchLabel}
        selectedId={selectedId}
        onSelect={onSelect}
      />
    </>
  );
}
