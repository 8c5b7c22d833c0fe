import { useQueryClient } from '@tanstack/react-query';
import { useServerEvents } from '@/core/socket/socket-hooks';
import { pendingKey, usePendingItems } from './pending.data';

/** How many questions of collaboration spaces wait for the user's answer. */
export function useOpenQuestionCount(): number {
  const client = useQueryClient();
  const { data } = usePendingItems();
  useServerEvents((event) => {
    if (event.type !== 'work.object.updated' || event.objectType !== 'project') return;
    void client.invalidateQueries({ queryKey: pendingKey });
  });
  return data?.filter(({ objectType }) => objectType === 'project_question').length ?? 0;
}
