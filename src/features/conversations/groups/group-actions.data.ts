import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import type { GroupDetail, GroupMember } from '@/contracts/groups';
import { isUnanswered } from '@/core/http/failures';
import { useCloseScreen } from '@/core/links/close-screen';
import { useCloseTo } from '@/core/links/navigation';
import { useOnePress } from '@/core/write/use-one-press';
import { writeAndTell } from '@/core/write/write';
import { refreshAfter } from '@/features/work/refresh.data';
import { t } from '@/i18n/locale';
import { showAlert } from '@/platform/alert';
import { toast } from '@/ui';
import { setPinned } from '../conversations.data';
import {
  addMembers,
  dissolveGroup,
  forgetGroup,
  leaveGroup,
  refreshGroup,
  removeMember,
  renameGroup,
} from './groups.data';

/** What is done to a group in its settings: each asks where needed, and tells how it went. */
export function useGroupActions({ id, isOwner, members }: GroupDetail) {
  const client = useQueryClient();
  const { busy: isAdding, press } = useOnePress();
  const closeTo = useCloseTo();
  const closeScreens = useCloseScreen({ id, list: '/chats' });
  return {
    isAdding,
    pin: (pinned: boolean) =>
      writeAndTell(setPinned(client, id, pinned), { done: pinned ? t('已置顶') : t('已取消置顶') }),
    add: (employeeIds: string[], onAdded: () => void) =>
      press(async () => {
        const done = t('已添加 {n} 名成员', { n: employeeIds.length });
        if (await change(client, id, addMembers(id, employeeIds), done)) onAdded();
      }),
    rename: async (name: string) => {
      const renamed = renameGroup(id, name);
      await change(client, id, renamed, t('群名称已修改'));
      return renamed.then(
        () => true,
        (error) => !isUnanswered(error),
      );
    },
    remove: ({ employeeId, name }: GroupMember) =>
      confirm(t('确认将 {name} 移出群聊？', { name }), t('其 AI 助理会一并离开。'), t('确认移出'), () =>
        change(client, id, removeMember(id, employeeId), t('已移出群聊')),
      ),
    leave: () => {
      confirm(t('确认退出群聊？'), whatLeavingDoes(isOwner, members), t('退出群聊'), () =>
        leave(client, id, closeScreens),
      );
    },
    dissolve: () =>
      confirm(t('确认解散群聊？'), t('解散后不可再发送消息，历史记录与文件仍可查看。'), t('解散群聊'), () =>
        dissolve(client, id, () => closeTo({ kind: 'conversation', id })),
      ),
  };
}

function whatLeavingDoes(isOwner: boolean, members: GroupMember[]): string {
  if (members.length === 1) return t('你是最后一名成员，退出后该群聊及其全部消息将被删除。');
  return isOwner ? t('你是群主，退出后群主将自动转让给最新加入的成员。') : t('退出后将不再接收该群消息。');
}

function confirm(title: string, message: string, verb: string, onConfirm: () => Promise<unknown>) {
  showAlert(title, message, [
    { text: t('取消'), style: 'cancel' },
    { text: verb, style: 'destructive', onPress: () => void onConfirm() },
  ]);
}

/** Says that a change is done once the screen shows it; false when it failed. */
async function change(client: QueryClient, id: string, write: Promise<unknown>, done: string): Promise<boolean> {
  let refreshed: Promise<void> | undefined;
  const refresh = () => {
    refreshed = refreshGroup(client, id);
  };
  if (!(await writeAndTell(refreshAfter(write, refresh)))) return false;
  await refreshed;
  toast(done, 'success');
  return true;
}

async function leave(client: QueryClient, id: string, closeScreens: () => void) {
  const left = await writeAndTell(leaveGroup(client, id), { failed: t('退出失败') });
  // Perhaps the site let them go, and only its answer was lost.
  if (!left) return void refreshGroup(client, id);
  const name = left.answer;
  toast(name ? t('已退出，群主转让给 {name}', { name }) : t('已退出群聊'), 'success');
  // The screens go first: while they stand they would ask for the group again.
  closeScreens();
  forgetGroup(client, id);
}

async function dissolve(client: QueryClient, id: string, closeSettings: () => void) {
  if (await writeAndTell(dissolveGroup(id), { done: t('群聊已解散') })) closeSettings();
  void refreshGroup(client, id);
}
