import { useFormValues } from './form-values';
import { useLeftWords } from './left-words';
import type { Limits } from './lengths';
import { useKeptOpen, useLeftOpen } from './open-form';

/**
 * What a form holds that comes back when its sending fails after one has left, or when the app ends before. `subject` names
 * what it is for. A sheet tells whether it is open: it stays there, closed, with what has been sent or given up.
 */
export function usePageForm<Values extends object>(
  subject: string,
  begun: Values | (() => Values),
  limits?: Limits<Values>,
  isOpen = true,
) {
  const { entered, lost, keepIfLeft } = useLeftWords(subject);
  const leftOpen = useLeftOpen(subject, () => (typeof begun === 'function' ? begun() : begun));
  const form = useFormValues<Values>(begun, { limits, left: { ...leftOpen, ...entered } });
  const { values, changes } = form;
  useKeptOpen(subject, isOpen ? changes : {});
  return {
    ...form,
    lost,
    /** What changes something goes on following it; what is new comes back as it was. */
    onFailed(isEdit: boolean) {
      form.holdSent();
      keepIfLeft(isEdit ? changes : values);
    },
  };
}
