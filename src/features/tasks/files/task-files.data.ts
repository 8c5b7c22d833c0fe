import { create } from 'zustand';
import type { AddTaskFileInput, TaskDetailDto } from '@/contracts/tasks';
import { api } from '@/core/http/client';
import { queryClient } from '@/core/query/query-client';
import { onSignedOut } from '@/core/session/session';
import { inTurn } from '@/core/write/in-turn';
import { type FileUploadResult, type UploadOptions, uploadFile } from '@/core/write/upload';
import { tellFailure } from '@/core/write/write';
import { writeOnce } from '@/core/write/write-once';
import { dropCopy } from '@/features/files/media/own-pictures';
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

/** What a person adds to a task; `sent` is there once only the task has to be told. */
type Added = { taskId: string; kind: FileKind; source: FileSource; file: PickedFile; sent?: FileUploadResult };

/** How far it has gone up, in whole percents; null where that failed. */
export type Upload = { added: Added; percent: number | null };

/** They go on when the section, or the screen, is left, and wait there for another try. */
const useUploads = create<readonly Upload[]>(() => []);

export const useTaskUploads = (taskId: string, kind: FileKind): Upload[] =>
  useUploads().filter(({ added }) => added.taskId === taskId && added.kind === kind);

export const dropUpload = ({ added }: Upload): void =>
  useUploads.setState((all) => all.filter((one) => one.added !== added), true);

let ended = new AbortController();
// An upload that ended after the next sign-in would file somebody's document with somebody else.
onSignedOut(() => {
  ended.abort();
  ended = new AbortController();
  useUploads.setState([], true);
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
  const file = await pickFile(source).catch((error) => void tellFailure(error, t('上传失败')));
  if (file) await bring({ taskId, kind, source, file });
}

/** Brings a file to its task, as far as an earlier try hasn't. */
export async function bring(added: Added): Promise<void> {
  const { signal } = ended;
  const upload = { added, percent: 0 };
  const report = (percent: number | null) => {
    if (!signal.aborted)
      useUploads.setState((all) => all.map((one) => (one.added === added ? { added, percent } : one)), true);
  };
  useUploads.setState((all) => [...all.filter((one) => one.added !== added), upload], true);
  try {
    const { recordId, name } = await (added.sent ?? send(added, { signal, onProgress: report }));
    await inTurn(added.taskId, async () => {
      if (!signal.aborted) await postFile(added.taskId, { kind: added.kind, fileRecordId: recordId, name });
    });
    if (signal.aborted) return;
    dropUpload(upload);
    toast(t('已添加'), 'success');
  } catch (error) {
    if (signal.aborted) return;
    report(null);
    tellFailure(error, t('上传失败'));
  }
}

async function send(added: Added, options: UploadOptions): Promise<FileUploadResult> {
  const { uri, name } = await asUploaded(added.file, added.source);
  added.sent = await uploadFile(uri, name, options);
  for (const copy of new Set([uri, added.file.uri])) dropCopy(copy);
  return added.sent;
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
