import type { ReactNode } from 'react';
import { Input, type InputProps, lengthState } from '@/ui';
import { FormSheet, type FormSheetProps } from './form-sheet';
import { useUnsentText } from './unsent';

export type ReasonSheetProps = Pick<FormSheetProps, 'visible' | 'onClose' | 'title' | 'cancelLabel'> & {
  /** Names the deed and its object: what was written stays there until it has been sent. */
  place: string;
  /** How the field is called. */
  field: Pick<InputProps, 'label' | 'placeholder' | 'hint' | 'required'>;
  /** How long a reason the site takes. */
  max?: number;
  /** The button that sends it. */
  submit: Pick<FormSheetProps['submit'], 'label' | 'variant'>;
  /** Whether it can be sent without a word. */
  optional?: boolean;
  /** What else there is to say about it. */
  children?: ReactNode;
  /** Gets the reason without the blanks around it; the sheet closes unless it fails. */
  onSubmit: (reason: string) => Promise<unknown>;
};

/** Asks why something is done. */
export function ReasonSheet({
  place,
  field,
  max = 1000,
  submit,
  optional = false,
  children,
  onSubmit,
  ...sheet
}: ReasonSheetProps) {
  const [text, setText] = useUnsentText(place);
  const reason = text.trim();
  const length = lengthState(text, max);
  const send = async () => {
    await onSubmit(reason);
    setText('');
  };
  return (
    <FormSheet
      {...sheet}
      submit={{
        ...submit,
        disabled: (!optional && reason === '') || length.error !== undefined,
        onPress: send,
      }}
    >
      <Input autoFocus multiline value={text} onChangeText={setText} {...field} {...length} />
      {children}
    </FormSheet>
  );
}
