import { useState } from 'react';
import { FormSheet } from '@/features/work/form/form-sheet';
import { useFormSubmit } from '@/features/work/form/form-submit.data';
import { Input, type InputProps } from '@/ui';

export type ReasonSheetProps = {
  visible: boolean;
  onClose: () => void;
  title: string;
  /** How the field is called. */
  field: Pick<InputProps, 'label' | 'placeholder' | 'required'>;
  /** What the button that sends it is called. */
  submitLabel: string;
  /** Gets the reason without the blanks around it; the sheet stays when it fails. */
  onSubmit: (reason: string) => Promise<unknown>;
};

/** Asks why; nothing is done without a reason. */
export function ReasonSheet({ visible, onClose, title, field, submitLabel, onSubmit }: ReasonSheetProps) {
  const form = useFormSubmit();
  const [text, setText] = useState('');
  const reason = text.trim();
  return (
    <FormSheet
      visible={visible}
      onClose={onClose}
      title={title}
      form={form}
      submit={{
        label: submitLabel,
        disabled: reason === '',
        onPress: () => void form.submit(() => onSubmit(reason)),
      }}
    >
      <Input
        autoFocus
        multiline
        maxLength={1000}
        accessibilityLabel={field.label ?? field.placeholder}
        value={text}
        onChangeText={setText}
        {...field}
      />
    </FormSheet>
  );
}
