import { useMutation, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/http/client';
import { conversationPath, refreshConversations } from '@/features/conversations/conversations.data';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';

/** Links a work conversation to a task, or to none, and is done once the list tells so. */
export function useLinkTask(conversationId: string, onLinked: () => void) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async (taskId: string | null) => {
      await api.post(`${conversationPath(conversationId)}/link-task`, { taskId });
      await refreshConversations(client);
    },
    onSuccess: (_, taskId) => {
      toast(taskId === null ? t('已取消关联') : t('已关联任务'), 'success');
      onLinked();
    },
  });
}
