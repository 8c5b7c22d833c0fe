import { useState } from 'react';
import { onSignedOut, ownName } from '@/core/session/session';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { usePlace } from './sheet-task';

type Left = {
  entered: object;
  /** For `makeOnce`: whoever goes on means the same thing. */
  lost: { current: null };
};

/** What failed after its screen was left, by whose it is and what it was for. */
const left = new Map<string, Left[]>();
onSignedOut(() => left.clear());

/**
 * Keeps what was entered on a screen that is left while it is being sent, and whose sending fails. `subject` names what it
 * was for: the next screen for the same begins with `entered`.
 */
export function useLeftWords(subject: string) {
  const place = usePlace();
  // The next person may be signed in by the time it fails.
  const [key] = useState(() => ownName(subject));
  const [{ entered, lost }] = useState(() => left.get(key)?.pop() ?? { entered: {}, lost: { current: null } });
  return {
    entered,
    lost,
    /** For whatever has failed; as long as the screen is there, so are its words. */
    keepIfLeft(words: object) {
      if (place.current !== 'gone') return;
      left.set(key, [...(left.get(key) ?? []), { entered: words, lost }]);
      toast(t('提交失败，重新打开即可继续填写'), 'error');
    },
  };
}
