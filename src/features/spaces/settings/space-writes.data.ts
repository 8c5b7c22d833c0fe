import { useQueryClient } from '@tanstack/react-query';
import { useRef } from 'react';
import type { ProjectDetail, ProjectManagerDto, ProjectManagerSettingsInput, ProjectStatus } from '@/contracts/spaces';
import { api } from '@/core/http/client';
import { closeToProjects } from '@/core/links/navigation';
import { askAgain } from '@/core/write/insist';
import { postOnce } from '@/core/write/write-once';
import { projectKeys, projectPath, readProject, useWriteToSpace } from '@/features/space-kit/spaces.data';
import { t } from '@/i18n/locale';
import { confirmAsync } from '@/ui';
import { projectUpdateBody, type SpaceEdits } from '../space-bodies';

/** Keys for `t`: what a change to a status is called, and what is said once it is done. */
export const STATUS_CHANGES: Record<ProjectStatus, { label: string; done: string }> = {
  active: { label: '恢复为进行中', done: '空间已恢复' },
  archived: { label: '归档空间', done: '空间已归档' },
  closed: { label: '关闭空间', done: '空间已关闭' },
  trashed: { label: '移入回收站', done: '已移入回收站' },
};

const pick = (manager: ProjectManagerDto | null, keys: readonly string[]): Partial<ProjectManagerDto> =>
  Object.fromEntries(Object.entries(manager ?? {}).filter(([key]) => keys.includes(key)));

/** What is done to a space in its settings. Each gives null when it failed. */
export function useSpaceWrites(space: ProjectDetail) {
  const client = useQueryClient();
  const path = projectPath(space.id);
  const writeToSpace = useWriteToSpace(space.id);
  const save = (write: Promise<unknown>) => writeToSpace(write, { done: t('设置已保存'), failed: t('保存失败') });

  // Each edit says again what the space is like: it has to know of the one before, and of a colleague's, or it would
  // undo them.
  const lastEdit = useRef<Promise<unknown>>(Promise.resolve());
  const edit = async (edits: SpaceEdits) => {
    const body = projectUpdateBody(await readProject(client, space.id), edits);
    return askAgain(() => api.post(path, body));
  };

  /** At once: a switch jumps back for as long as its value stays the same. */
  const showManager = (change: Partial<ProjectManagerDto>) =>
    client.setQueryData<ProjectDetail>(projectKeys.detail(space.id), (now) =>
      now?.manager ? { ...now, manager: { ...now.manager, ...change } } : now,
    );

  const tellManager = (change: ProjectManagerSettingsInput) =>
    save(askAgain(() => api.post(`${path}/manager`, change)));

  return {
    edit: (edits: SpaceEdits) => {
      const edited = lastEdit.current.then(() => edit(edits));
      lastEdit.current = edited.catch(() => {});
      return save(edited);
    },
    steer: async (change: ProjectManagerSettingsInput) => {
      showManager(change);
      // Only what was pressed here: another switch may have failed before.
      if (!(await tellManager(change))) showManager(pick(space.manager, Object.keys(change)));
    },
    /** Not before it is saved: whoever writes it would see their words go when that fails. */
    instruct: (instructions: string) => tellManager({ instructions: instructions || null }),
    turn: async (status: ProjectStatus) => {
      const { label, done } = STATUS_CHANGES[status];
      const isTrashed = status === 'trashed';
      const question = { title: t(label), message: space.name, confirm: t('确认'), destructive: isTrashed };
      if (!(await confirmAsync(question))) return;
      const turned = await writeToSpace(postOnce(`${path}/status`, { status }), { done: t(done) });
      if (turned && isTrashed) closeToProjects();
    },
  };
}
