import { useState } from 'react';
import { errorMessage } from '@/core/http/client';
import { useOnePress } from '@/core/http/use-one-press';

/**
 * Sends a form, one press at a time, and holds what went wrong for the form itself to say: a sheet covers the toasts.
 * `failed` is said of a failure without words of its own. What `send` gives is what `useOnePress` waits for.
 */
export function useFormSubmit(failed?: string) {
  const { busy, press } = useOnePress();
  const [error, setError] = useState<string | null>(null);
  const submit = (send: () => Promise<unknown>): Promise<void> =>
    press(() => {
      setError(null);
      return send().catch((reason) => setError(errorMessage(reason, failed)));
    });
  return { busy, error, submit };
}
