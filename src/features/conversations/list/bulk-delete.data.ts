import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import type { ConversationDto } from '@/contracts/conversations';
import { useOnePress } from '@/core/write/use-one-press';
import { writeAndTell } from '@/core/write/write';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { bulkDeleteNotice, deleteConversations } from '../conversations.data';
import { deleteBlockedReason } from './list-rules';
import { confirmDelete } from './row-actions.data';

type BulkDeleteInput = {
  work: readonly ConversationDto[];
  /** Whether rows are being chosen. */
  active: boolean;
  onActive: (active: boolean) => void;
  onStart: () => void;
};

/** Choosing work conversations and deleting them together. */
export function useBulkDelete({ work, active, onActive, onStart }: BulkDeleteInput) {
  const client = useQueryClient();
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set());
  const { busy, press } = useOnePress();

  const deletable = work.filter((conversation) => deleteBlockedReason(conversation) === null);
  // A row that became active or left the list stays chosen, but neither counts nor is sent.
  const selected = deletable.filter(({ id }) => chosen.has(id));
  const allSelected = deletable.length > 0 && selected.length === deletable.length;

  const switchTo = (on: boolean) => {
    setChosen(new Set());
    onActive(on);
  };

  const remove = async () => {
    const deleted = await writeAndTell(deleteConversations(client, selected), { failed: t('删除失败') });
    if (!deleted) return;
    const { message, tone } = bulkDeleteNotice(deleted.answer);
    switchTo(false);
    toast(message, tone);
  };

  return {
    active,
    busy,
    chosen,
    allSelected,
    available: work.length > 0,
    selectable: deletable.length,
    count: selected.length,
    start: () => {
      onStart();
      switchTo(true);
    },
    end: () => switchTo(false),
    toggle: ({ id }: ConversationDto) =>
      setChosen((before) => {
        const after = new Set(before);
        if (!after.delete(id)) after.add(id);
        return after;
      }),
    toggleAll: () => setChosen(new Set(allSelected ? [] : deletable.map(({ id }) => id))),
    askToDelete: () => {
      const params = { n: selected.length };
      const message = t(
        '确认删除选中的 {n} 个工作对话？对话中的执行记录将不再展示，已生成的文件仍在「从文件库选择」里。',
        params,
      );
      confirmDelete(t('删除工作对话'), message, () => void press(remove));
    },
  };
}

export type BulkDelete = ReturnType<typeof useBulkDelete>;
