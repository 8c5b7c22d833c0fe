import { useFormValues } from './form-values';
import { useLeftWords } from './left-words';
import type { Limits } from './lengths';

/** What a form holds that comes back when its sending fails after one has left; `subject` names what it is for. */
export function usePageForm<Values extends object>(
  subject: string,
  begun: Values | (() => Values),
  limits?: Limits<Values>,
) {
  const { entered, lost, keepIfLeft } = useLeftWords(subject);
  const form = useFormValues<Values>(begun, { limits, left: entered });
  const { values, changes } = form;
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
