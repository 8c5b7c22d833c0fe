import { useEffect, useRef } from 'react';
import { errorMessage } from '@/core/http/client';
import { useFormSubmit } from '@/features/work/form/form-submit.data';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';

type SheetTask = {
  /** What is said of a failure without words of its own, and before them once the sheet is closed. */
  failed: string;
  /** Closes the sheet. */
  onDone: () => void;
};

/**
 * Does what was chosen in a sheet and then closes it. A failure is said by the sheet, which covers the toasts; whoever
 * has closed it meanwhile learns by a toast.
 */
export function useSheetTask({ failed, onDone }: SheetTask) {
  const { busy, error, submit } = useFormSubmit(failed);
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);
  const run = (task: () => Promise<unknown>, done?: string) =>
    submit(async () => {
      try {
        await task();
      } catch (reason) {
        if (!isOpen.current) toast([failed, errorMessage(reason, '')].filter(Boolean).join(t('：')), 'error');
        throw reason;
      }
      if (isOpen.current) onDone();
      if (done) toast(done, 'success');
    });
  return { busy, error, run };
}
