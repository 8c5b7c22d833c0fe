import { type QueryClient, useQuery, useQueryClient } from '@tanstack/react-query';
import {
  type MemoryItem,
  type MemoryItemInput,
  type MemoryItemPatch,
  type MemoryPrefsPatch,
  PersonalMemory,
} from '@/contracts/memory';
import { api, pathId, request } from '@/core/http/client';
import { fetchAnew } from '@/core/query/fetch-anew';
import { inTurn } from '@/core/write/in-turn';
import { makeSo } from '@/core/write/make-so';
import { refuseUnseen } from '@/core/write/refuse-unseen';
import { holds } from '@/core/write/settle';
import { saveAtOnce, unsavedChanges, useSaved } from '@/core/write/shown-at-once';
import { writeAndTell } from '@/core/write/write';
import { t } from '@/i18n/locale';
import type { Edited } from './memory-drafts.data';

const memoryKey = ['settings', 'memory'];
const ITEMS = '/settings/memory/items';
const PREFS = '/settings/memory/prefs';

const readMemory = () => api.get('/settings/memory', () => PersonalMemory);

/** Answers whether it was done, once the list shows it. */
async function change(client: QueryClient, write: Promise<unknown>, done: string, failed: string): Promise<boolean> {
  const isDone = (await writeAndTell(write, { done, failed })) !== null;
  // Refused is what another device has deleted already, and then the list is out of date.
  const refreshed = fetchAnew(client, { queryKey: memoryKey });
  if (isDone) await refreshed;
  return isDone;
}

const trimmed = ({ section, content }: MemoryItemInput): MemoryItemInput => ({ section, content: content.trim() });

const isThere = async (isIt: (item: MemoryItem) => boolean): Promise<boolean> => (await readMemory()).items.some(isIt);

/** Puts down once what may stand there already. */
function putDown(wanted: MemoryItemInput): Promise<unknown> {
  const isDown = () => isThere((item) => holds(item, wanted));
  return makeSo(async () => (await isDown()) || api.post(ITEMS, wanted), isDown);
}

// Inside of an async function, an id that no path may hold fails as a write does.
async function removal(id: string): Promise<unknown> {
  const path = `${ITEMS}/${pathId(id)}`;
  return makeSo(
    () => request('DELETE', path),
    async () => !(await isThere((item) => item.id === id)),
  );
}

/**
 * Leaves alone what nobody changed here: another device may have, or a newer site sorts the item in its own way. `shown` is
 * what stands there as far as the person knows.
 */
async function update({ item: { id, ...before }, draft }: Edited, shown: string): Promise<unknown> {
  const { section, content } = trimmed(draft);
  const patch: MemoryItemPatch = {
    ...(section !== before.section && { section }),
    ...(content !== before.content && { content }),
  };
  const path = `${ITEMS}/${pathId(id)}`;
  const now = (await readMemory()).items.find((item) => item.id === id);
  if (now && patch.content) refuseUnseen(now.content, [before.content, shown, patch.content]);
  return makeSo(
    () => api.patch(path, patch),
    () => isThere((item) => item.id === id && holds(item, patch)),
  );
}

/** What can be done to single items, and to all of them. */
export function useMemoryWrites() {
  const client = useQueryClient();
  const shownNow = (id: string) =>
    client.getQueryData<PersonalMemory>(memoryKey)?.items.find((item) => item.id === id)?.content;
  const add = (item: MemoryItemInput) => change(client, putDown(trimmed(item)), t('已添加到记忆'), t('添加失败'));
  return {
    add,
    /** Puts down anew what another device has deleted meanwhile. */
    update: (edited: Edited) => {
      const shown = shownNow(edited.item.id);
      if (shown === undefined) return add(edited.draft);
      return change(client, update(edited, shown), t('已保存'), t('保存失败'));
    },
    remove: (id: string) => change(client, removal(id), t('已删除这条记忆'), t('删除失败')),
    clear: () => {
      const isEmpty = async () => !(await isThere(() => true));
      return change(
        client,
        makeSo(() => request('DELETE', ITEMS), isEmpty),
        t('已清空全部记忆'),
        t('清空失败'),
      );
    },
  };
}

const unsaved = unsavedChanges<PersonalMemory>(memoryKey);

/** What the assistant remembers, with its two switches as they were last flipped. */
export function useMemory() {
  const query = useQuery({
    queryKey: memoryKey,
    queryFn: readMemory,
    meta: { persist: false },
  });
  return { query, memory: useSaved(unsaved, query.data) };
}

export function saveMemoryPrefs(client: QueryClient, patch: MemoryPrefsPatch): Promise<boolean> {
  const isSo = async () => holds((await readMemory()).prefs, patch);
  const write = inTurn(PREFS, () => makeSo(() => api.put(PREFS, patch), isSo));
  const change = (memory: PersonalMemory) => ({ ...memory, prefs: { ...memory.prefs, ...patch } });
  return saveAtOnce(client, unsaved, change, write, { done: t('已保存'), failed: t('保存失败') });
}
