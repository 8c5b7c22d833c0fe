import { useState } from 'react';
import { onSignedOut, sessionNow } from '@/core/session/session';
import { useFormValues } from './form-values.data';

type Left = {
  entered: object;
  /** For `makeOnce`: whoever goes on with the form means the same thing. */
  lost: { current: null };
};

/** Forms whose sending failed after their screen was left, by whose they are and what each was for. */
const left = new Map<string, Left[]>();
onSignedOut(() => left.clear());

const takeUp = (key: string): Left => left.get(key)?.pop() ?? { entered: {}, lost: { current: null } };

/**
 * What a form holds that is a screen of its own. `place` names what it is for: whoever leaves while it is being sent,
 * and whose sending fails, finds there what they entered when they open it again.
 */
export function usePageForm<Values extends object>(place: string, begun: Values | (() => Values)) {
  // The next person may be signed in by the time it fails.
  const [key] = useState(() => `${sessionNow()?.employeeId} ${place}`);
  const [{ entered, lost }] = useState(() => takeUp(key));
  const form = useFormValues<Values>(begun, entered);
  const { values, changes } = form;
  return {
    ...form,
    lost,
    /** What changes something goes on following it; what is new comes back as it was. */
    keep: (isEdit: boolean) => left.set(key, [...(left.get(key) ?? []), { entered: isEdit ? changes : values, lost }]),
  };
}
