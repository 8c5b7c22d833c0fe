import { useQueryClient } from '@tanstack/react-query';
import type { ProjectMemberDto, ProjectRole } from '@/contracts/spaces';
import { api, pathId } from '@/core/http/client';
import { useCloseScreen } from '@/core/links/close-screen';
import { fetchAnew } from '@/core/query/fetch-anew';
import { makeSo } from '@/core/write/make-so';
import { useOnePress } from '@/core/write/use-one-press';
import { writeAndTell } from '@/core/write/write';
import { naming } from '@/features/people/members.data';
import {
  leaveSpace,
  membersPath,
  projectKeys,
  readMembers,
  removeMember,
  useWriteToSpace,
} from '@/features/space-kit/spaces.data';
import { t } from '@/i18n/locale';
import { confirmAsync } from '@/ui';

/** What changes who belongs to a space; each asks where needed, and tells how it went. */
export function useMemberWrites(id: string) {
  const client = useQueryClient();
  const { busy: isAdding, press } = useOnePress();
  const closeScreens = useCloseScreen({ id, list: '/projects' });
  const writeToSpace = useWriteToSpace(id);

  return {
    isAdding,
    add: (employeeIds: string[], onAdded: () => void) =>
      press(async () => {
        const areIn = async () => {
          const members = (await readMembers(id)).map(({ employeeId }) => employeeId);
          return employeeIds.every((one) => members.includes(one));
        };
        const added = naming(makeSo(() => api.post(membersPath(id), { employeeIds }), areIn));
        if (await writeToSpace(added, { done: t('已添加 {n} 名成员', { n: employeeIds.length }) })) onAdded();
      }),
    changeRole: ({ employeeId }: ProjectMemberDto, role: ProjectRole) => {
      const path = `${membersPath(id)}/${pathId(employeeId)}/role`;
      const isIt = (one: ProjectMemberDto) => one.employeeId === employeeId && one.role === role;
      const changed = makeSo(
        () => api.post(path, { role }),
        async () => (await readMembers(id)).some(isIt),
      );
      return writeToSpace(changed, { done: t('已更新成员角色') });
    },
    remove: async (member: ProjectMemberDto) => {
      const isSure = await confirmAsync({
        title: t('移除成员'),
        message: t('移除后，{name}将无法访问该空间。已分配的任务不受影响。确认移除？', { name: member.name }),
        confirm: t('移除'),
        destructive: true,
      });
      if (isSure) await writeToSpace(removeMember(id, member.employeeId), { done: t('已移除成员') });
    },
    leave: async (me: ProjectMemberDto) => {
      const isSure = await confirmAsync({
        title: t('退出空间'),
        message: t('退出后，你将无法访问该空间。已分配的任务不受影响。'),
        confirm: t('退出'),
        destructive: true,
      });
      if (!isSure || !(await writeAndTell(leaveSpace(id, me.employeeId), { done: t('已退出空间') }))) return;
      // The space itself is not asked for again: it would only answer that it is gone.
      closeScreens();
      void fetchAnew(client, { queryKey: projectKeys.lists });
    },
  };
}
