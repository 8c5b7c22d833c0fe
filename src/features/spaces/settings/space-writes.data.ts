import { useQueryClient } from '@tanstack/react-query';
import { create } from 'zustand';
import type { ProjectDetail, ProjectManagerDto, ProjectManagerSettingsInput, ProjectStatus } from '@/contracts/spaces';
import { api } from '@/core/http/client';
import { isSame } from '@/core/is-same';
import { useCloseScreen } from '@/core/links/close-screen';
import { ownName } from '@/core/session/session';
import { inTurn } from '@/core/write/in-turn';
import { pause } from '@/core/write/insist';
import { makeSo } from '@/core/write/make-so';
import { refuseUnseen } from '@/core/write/refuse-unseen';
import {
  projectKeys,
  projectPath,
  readProject,
  tellManager,
  turnSpace,
  useWriteToSpace,
} from '@/features/space-kit/spaces.data';
import { t } from '@/i18n/locale';
import { confirmAsync } from '@/ui';
import { isUndone, projectUpdateBody, type SpaceEdits } from '../space-bodies';

/** Keys for `t`: what a change to a status is called, and what is said once it is done. */
export const STATUS_CHANGES: Record<ProjectStatus, { label: string; done: string }> = {
  active: { label: '恢复为进行中', done: '空间已恢复' },
  archived: { label: '归档空间', done: '空间已归档' },
  closed: { label: '关闭空间', done: '空间已关闭' },
  trashed: { label: '移入回收站', done: '已移入回收站' },
};

type Steering = Pick<ProjectManagerSettingsInput, 'enabled' | 'status' | 'reviewPolicy'>;

/**
 * What the managers of spaces are being told, the latest last. It shows over whatever the site says until that has
 * answered: a switch would jump back, and an answer may be from before.
 */
const useSteering = create<{ spaceId: string; change: Steering }[]>(() => []);

/** How long after a save another one may still arrive that was made without knowing of it. */
const SAME_MOMENT_MS = 3000;
/** What was last entered in each field, by whom. */
const latestEdits = new Map<string, SpaceEdits>();

/** What is done to a space in its settings. Each gives null when it failed. */
export function useSpaceWrites(space: ProjectDetail) {
  const client = useQueryClient();
  const path = projectPath(space.id);
  const closeScreens = useCloseScreen({ id: space.id, list: '/projects' });
  const writeToSpace = useWriteToSpace(space.id);
  const steered = useSteering().flatMap(({ spaceId, change }) => (spaceId === space.id ? [change] : []));
  const save = (write: () => Promise<unknown>) =>
    writeToSpace(inTurn(path, write), { done: t('设置已保存'), failed: t('保存失败') });

  // Each edit says again what the space is like: it has to know of the one before, and of a colleague's, or it would
  // undo them.
  const send = (now: ProjectDetail, edits: SpaceEdits) => {
    const body = projectUpdateBody(now, edits);
    const isSo = async () => isSame(projectUpdateBody(await readProject(client, space.id), {}), body);
    return makeSo(() => api.post(path, body), isSo);
  };
  const post = async (before: ProjectDetail, edits: SpaceEdits) => {
    await send(before, edits);
    void holdAgainstOthers(before, edits).catch(() => {});
  };
  /** A colleague who saves at the same moment doesn't know of an edit, and says again what was there before. */
  const holdAgainstOthers = async (before: ProjectDetail, edits: SpaceEdits) => {
    const field = () => ownName(`${path} ${Object.keys(edits)}`);
    latestEdits.set(field(), edits);
    const savedAt = Date.now();
    await pause(SAME_MOMENT_MS);
    // Timers sleep with the app. What is undone by the time it wakes, a colleague has undone on purpose.
    if (Date.now() - savedAt > 2 * SAME_MOMENT_MS) return;
    await inTurn(path, async () => {
      if (latestEdits.get(field()) !== edits) return;
      const now = await readProject(client, space.id);
      if (isUndone(now, before, edits)) await send(now, edits);
    });
  };

  return {
    manager: Object.assign({}, space.manager, ...steered) as Partial<ProjectManagerDto>,
    edit: (edits: SpaceEdits) => save(async () => post(await readProject(client, space.id), edits)),
    rewrite: (field: 'name' | 'description', text: string, known: readonly string[]) =>
      save(async () => {
        const now = await readProject(client, space.id);
        refuseUnseen(now[field], [text, ...known]);
        return post(now, { [field]: text });
      }),
    steer: async (change: Steering) => {
      const steering = { spaceId: space.id, change };
      useSteering.setState((all) => [...all, steering], true);
      if (await save(() => tellManager(space.id, change)))
        client.setQueryData<ProjectDetail>(projectKeys.detail(space.id), (now) =>
          now?.manager ? { ...now, manager: { ...now.manager, ...change } } : now,
        );
      useSteering.setState((all) => all.filter((one) => one !== steering), true);
    },
    /** Not shown before it is saved: whoever writes it would see their words go when that fails. */
    instruct: (text: string, known: readonly string[]) =>
      save(async () => {
        const { manager } = await readProject(client, space.id);
        refuseUnseen(manager?.instructions, [text, ...known]);
        return tellManager(space.id, { instructions: text || null });
      }),
    turn: async (status: ProjectStatus) => {
      const { label, done } = STATUS_CHANGES[status];
      const isTrashed = status === 'trashed';
      const question = { title: t(label), message: space.name, confirm: t('确认'), destructive: isTrashed };
      if (!(await confirmAsync(question))) return;
      const turned = await writeToSpace(turnSpace(space.id, status), { done: t(done) });
      if (turned && isTrashed) closeScreens();
    },
  };
}
