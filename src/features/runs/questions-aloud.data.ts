import { useEffect } from 'react';
import { useInFront } from '@/core/links/in-front';
import { t } from '@/i18n/locale';
import { announce } from '@/ui';

const asked = new Set<string>();

/** Lets a screen reader ask a question that the work waits on: once, wherever it shows first. */
export function useAskedAloud(id: string, question: string) {
  const isInFront = useInFront();
  useEffect(() => {
    if (!isInFront || asked.has(id)) return;
    asked.add(id);
    announce(t('需要补充') + t('：') + question);
  }, [isInFront, id, question]);
}
