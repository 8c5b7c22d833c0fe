import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import type { AddCommunicationInput, TaskCommunication } from '@/contracts/tasks';
import { api } from '@/core/http/client';
import { isUnanswered } from '@/core/http/failures';
import { writeAndTell } from '@/core/http/write';
import { useUnsentText } from '@/features/work/form/unsent-text.data';
import { invalidateWork } from '@/features/work/refresh.data';
import { refreshAfter } from '@/features/work/refusals';
import { t } from '@/i18n/locale';

/**
 * Adds an entry to what people said. One that got no answer may have arrived all the same: as soon as it shows among
 * the others, its words leave the field, or they would be sent twice.
 */
export function useSendEntry(items: readonly TaskCommunication[], path: string) {
  const client = useQueryClient();
  const [, setText] = useUnsentText(path);
  const [unanswered, setUnanswered] = useState<{ body: string; before: readonly TaskCommunication[] } | null>(null);

  useEffect(() => {
    if (!unanswered) return;
    const { body, before } = unanswered;
    const isNew = ({ id }: TaskCommunication) => before.every((entry) => entry.id !== id);
    if (!items.some((entry) => entry.body === body && isNew(entry))) return;
    setUnanswered(null);
    setText((now) => (now.trim() === body ? '' : now));
  }, [items, unanswered, setText]);

  return (body: string) => {
    const input: AddCommunicationInput = { body };
    const write = refreshAfter(api.post(path, input), () => invalidateWork(client)).catch((error) => {
      if (isUnanswered(error)) setUnanswered({ body, before: items });
      throw error;
    });
    return writeAndTell(write, { failed: t('发送失败') });
  };
}
