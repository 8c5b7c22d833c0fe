import type { QueryClient } from '@tanstack/react-query';
import type { ConversationDto } from '@/contracts/conversations';
import { writeAndTell } from '@/core/write/write';
import { t } from '@/i18n/locale';
import { showAlert } from '@/platform/alert';
import { toast } from '@/ui';
import { deleteConversation, renameConversation, setArchived, setPinned } from '../conversations.data';
import { markConversationRead } from '../mark-read.data';
import { conversationTitle } from '../titles';
import type { RowAction } from './list-rules';

/** Asks before a delete; the words tell what stays. */
export function confirmDelete(title: string, message: string, onConfirm: () => void): void {
  showAlert(title, message, [
    { text: t('取消'), style: 'cancel' },
    { text: t('确认删除'), style: 'destructive', onPress: onConfirm },
  ]);
}

function askToDelete(client: QueryClient, conversation: ConversationDto) {
  const { type } = conversation;
  const named = { title: conversationTitle(conversation) };
  const remove = () =>
    void writeAndTell(deleteConversation(client, conversation), { done: t('已删除'), failed: t('删除失败') });
  if (type === 'work') {
    const message = t('确认删除「{title}」？对话中的执行记录将不再展示，已生成的文件仍在「从文件库选择」里。', named);
    return confirmDelete(t('删除工作对话'), message, remove);
  }
  const message =
    type === 'group'
      ? t('确认将「{title}」从对话列表中删除？不会退出群聊，聊天记录会保留；群里有新消息时会重新出现。', named)
      : t('确认删除与「{title}」的对话？聊天记录会保留；对方发来新消息时会重新出现。', named);
  confirmDelete(t('删除对话'), message, remove);
}

export const renameRow = async (client: QueryClient, id: string, title: string): Promise<boolean> =>
  (await writeAndTell(renameConversation(client, id, title), { failed: t('重命名失败') })) !== null;

/** Does what was chosen for a row; renaming is left to the screen, which asks for the name first. */
export function runRowAction(client: QueryClient, action: RowAction, conversation: ConversationDto): void {
  const { id } = conversation;
  if (action.disabledReason) toast(action.disabledReason, 'error');
  else if (action.key === 'pin' || action.key === 'unpin') {
    void writeAndTell(setPinned(client, id, action.key === 'pin'));
  } else if (action.key === 'read') void writeAndTell(markConversationRead(client, conversation));
  else if (action.key === 'archive') {
    void writeAndTell(setArchived(client, id, true), { done: t('已归档，有新消息时会回到列表') });
  } else if (action.key === 'unarchive') {
    void writeAndTell(setArchived(client, id, false), { done: t('已取消归档') });
  } else if (action.key === 'delete') askToDelete(client, conversation);
}
