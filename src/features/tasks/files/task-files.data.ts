import { create } from 'zustand';
import type { AddTaskFileInput, TaskDetailDto } from '@/contracts/tasks';
import { api } from '@/core/http/client';
import { queryClient } from '@/core/query/query-client';
import { onSignedOut } from '@/core/session/session';
import { inTurn } from '@/core/write/in-turn';
import { uploadFile } from '@/core/write/upload';
import { tellFailure } from '@/core/write/write';
import { writeOnce } from '@/core/write/write-once';
import { isHeic } from '@/features/messages/file-facts';
import { refreshAfter, refreshAgenda } from '@/features/work/refresh.data';
import { t } from '@/i18n/locale';
import { type PickedFile, pickDocuments, pickFromLibrary } from '@/platform/file-pickers';
import { toJpeg } from '@/platform/images';
import { toast } from '@/ui';
import { readTask, taskPath, taskQuery } from '../tasks.data';
import { photoName } from './photo-name';

export type FileKind = AddTaskFileInput['kind'];
export type FileSource = 'photo' | 'file';

/** How far the upload of a task's section is. It goes on when the section, or the screen, is left. */
const useUploads = create<Record<string, number | undefined>>(() => ({}));

const keyOf = (taskId: string, kind: FileKind): string => `${kind}:${taskId}`;

export const useUploadProgress = (taskId: string, kind: FileKind): number | undefined =>
  useUploads((uploads) => uploads[keyOf(taskId, kind)]);

let ended = new AbortController();
// An upload that ended after the next sign-in would file somebody's document with somebody else.
onSignedOut(() => {
  ended.abort();
  ended = new AbortController();
  useUploads.setState({}, true);
});

const pickFile = async (source: FileSource): Promise<PickedFile | undefined> =>
  (await (source === 'photo' ? pickFromLibrary(1, false) : pickDocuments(false)))[0];

/** A photo goes up as everybody can see it. */
async function asUploaded({ uri, name, mime }: PickedFile, source: FileSource) {
  if (source === 'file') return { uri, name };
  return { uri: isHeic(name, mime) ? await toJpeg(uri) : uri, name: photoName(name) };
}

/** Lets a person choose a file and adds it to a task. */
export async function addTaskFile(taskId: string, kind: FileKind, source: FileSource): Promise<void> {
  const { signal } = ended;
  const report = (progress?: number) => {
    if (!signal.aborted) useUploads.setState({ [keyOf(taskId, kind)]: progress });
  };
  try {
    const picked = await pickFile(source);
    if (!picked) return;
    report(0);
    const file = await asUploaded(picked, source);
    const { recordId, name } = await uploadFile(file.uri, file.name, { signal, onProgress: report });
    await inTurn(taskId, async () => {
      if (!signal.aborted) await postFile(taskId, { kind, fileRecordId: recordId, name });
    });
    if (!signal.aborted) toast(t('已添加'), 'success');
  } catch (error) {
    if (!signal.aborted) tellFailure(error, t('上传失败'));
  } finally {
    report();
  }
}

/** Files what has gone up already. */
async function postFile(taskId: string, file: Pick<AddTaskFileInput, 'kind' | 'fileRecordId' | 'name'>): Promise<void> {
  const path = `${taskPath(taskId)}/files`;
  const post = (actionId: string, { revision: expectedRevision }: TaskDetailDto) => {
    const input: AddTaskFileInput = { actionId, expectedRevision, ...file };
    return api.post(path, input);
  };
  const write = writeOnce(path, file, post, {
    seen: await queryClient.fetchQuery(taskQuery(taskId)),
    read: () => readTask(taskId),
    shows: ({ fileRecordId }) => ({ said: fileRecordId }),
    // Whatever else becomes of the task, the file belongs to it.
    about: () => [],
  });
  await refreshAfter(write, () => refreshAgenda(queryClient));
}
