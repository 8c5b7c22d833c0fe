import type { LibraryFileDto } from '@/contracts/files';
import { ApiError } from '@/core/http/client';
import { isRefused } from '@/core/http/failures';
import { onSignedOut } from '@/core/session/session';
import { uploadFile } from '@/core/write/upload';
import { tellFailure } from '@/core/write/write';
import { dropCopy, keepOwnPicture } from '@/features/files/media/own-pictures';
import { isHeic, isImageFile, jpegName } from '@/features/messages/file-facts';
import { t } from '@/i18n/locale';
import type { PickedFile } from '@/platform/file-pickers';
import { fileFacts } from '@/platform/files';
import { toJpeg } from '@/platform/images';
import { toast } from '@/ui';
import { admitFiles, type DraftAttachment, MAX_UPLOAD_BYTES, messagesIn } from './composer-rules';
import { getDraft, useDrafts } from './drafts.data';

const { patch, patchAttachment } = useDrafts.getState();

/** The running upload of each attachment, by its local id. */
const uploads = new Map<string, AbortController>();

// An upload that ended after the next sign-in would file somebody's document with somebody else.
onSignedOut(() => {
  for (const upload of uploads.values()) upload.abort();
});

let addedFiles = 0;

function admit<File extends { size?: number | null }>(key: string, files: readonly File[]): File[] {
  const { accepted, errors } = admitFiles(files, getDraft(key).attachments.length);
  for (const error of errors) toast(error, 'error');
  return accepted;
}

const append = (key: string, added: DraftAttachment[]) =>
  patch(key, ({ attachments }) => ({ attachments: [...attachments, ...added] }));

/** Attaches files of the device and uploads them at once. */
export function addLocalFiles(key: string, files: readonly PickedFile[]): void {
  const added = admit(key, files).map(({ uri, name, size, mime }): DraftAttachment => {
    addedFiles += 1;
    const localId = `${Date.now()}-${addedFiles}`;
    const image = isImageFile(name, mime);
    return { localId, name, size: size ?? 0, uri, mime, image, progress: 0, status: 'uploading' };
  });
  if (!added.length) return;
  append(key, added);
  for (const attachment of added) void startUpload(attachment);
}

/** Attaches files of the library, leaving out those that are attached already. */
export function addCloudFiles(key: string, files: readonly LibraryFileDto[]): void {
  const held = new Set(getDraft(key).attachments.map(({ fileRecordId }) => fileRecordId));
  const fresh = files.filter(({ id }) => !held.has(id));
  const added = admit(key, fresh).map(({ id, name, size, mime }): DraftAttachment => {
    const image = isImageFile(name, mime);
    return { localId: `record-${id}`, name, size, mime, image, progress: 100, status: 'done', fileRecordId: id };
  });
  if (added.length) append(key, added);
}

export function removeAttachment(key: string, localId: string): void {
  uploads.get(localId)?.abort();
  patch(key, ({ attachments }) => ({ attachments: attachments.filter((one) => one.localId !== localId) }));
}

/** Uploads again what failed for want of a line. Nobody is told twice that there is none. */
export function uploadWaiting(): void {
  const files = Object.values(useDrafts.getState().drafts)
    .flatMap(messagesIn)
    .flatMap(({ attachments }) => attachments);
  for (const file of files)
    if (file.status === 'failed' && file.waitsForLine) void startUpload(file, { byItself: true });
}

/** Uploads an attachment, also again after a failure. One that is stopped ends without a word. */
export async function startUpload(attachment: DraftAttachment, { byItself = false } = {}): Promise<void> {
  const { localId, uri } = attachment;
  if (!uri) return;
  const upload = new AbortController();
  const { signal } = upload;
  uploads.get(localId)?.abort();
  uploads.set(localId, upload);
  const report = (change: Partial<DraftAttachment>) => {
    if (!signal.aborted) patchAttachment(localId, change);
  };
  report({ status: 'uploading', progress: 0, waitsForLine: undefined });
  try {
    let file = { uri, name: attachment.name };
    if (isHeic(attachment.name, attachment.mime)) {
      const jpeg = await jpegOf(file.uri, attachment);
      report(jpeg);
      dropCopy(uri);
      if (jpeg.size > MAX_UPLOAD_BYTES) throw new ApiError('TOO_LARGE', t('单个文件不超过 200 MB'), 413);
      file = jpeg;
    }
    if (signal.aborted) return;
    const onProgress = (progress: number) => report({ progress });
    const { recordId, name, size } = await uploadFile(file.uri, file.name, { signal, onProgress });
    report({ status: 'done', progress: 100, fileRecordId: recordId, name, size });
    if (attachment.image) keepOwnPicture(recordId, file.uri);
    else dropCopy(file.uri);
  } catch (error) {
    if (signal.aborted) return;
    const waitsForLine = !isRefused(error);
    report({ status: 'failed', waitsForLine });
    if (!byItself || !waitsForLine) tellFailure(error, t('上传失败'));
  } finally {
    if (uploads.get(localId) === upload) uploads.delete(localId);
  }
}

async function jpegOf(original: string, { name, size }: DraftAttachment) {
  const uri = await toJpeg(original);
  return { uri, name: jpegName(name), size: (await fileFacts(uri))?.size ?? size, mime: 'image/jpeg' };
}
