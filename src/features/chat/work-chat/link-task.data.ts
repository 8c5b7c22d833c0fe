import { useQuery, useQueryClient } from '@tanstack/react-query';
import { listOf } from '@/contracts/list-of';
import { TaskDto } from '@/contracts/tasks';
import { api } from '@/core/http/client';
import { makeSo } from '@/core/write/make-so';
import { conversationPath, readConversation, refreshConversations } from '@/features/conversations/conversations.data';

const Tasks = listOf(TaskDto.pick({ id: true, title: true, status: true }));

export const linkableTasksKey = ['chat', 'linkable-tasks'] as const;

/** The tasks to which a work conversation can be linked. */
export const useLinkableTasks = (enabled: boolean) =>
  useQuery({
    queryKey: linkableTasksKey,
    queryFn: () => api.get('/tasks', () => Tasks),
    enabled,
    staleTime: 15_000,
    // Without a line none can be linked.
    meta: { persist: false },
  });

/** Links a work conversation to a task, or to none, and is done once the list tells so. */
export function useLinkTask(conversationId: string): (taskId: string | null) => Promise<void> {
  const client = useQueryClient();
  return async (taskId) => {
    const isLinked = async () => (await readConversation(conversationId)).linkedTaskId === taskId;
    await makeSo(() => api.post(`${conversationPath(conversationId)}/link-task`, { taskId }), isLinked);
    await refreshConversations(client);
  };
}
