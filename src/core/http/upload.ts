import { z } from 'zod';
import { type FinishFileUploadInput, type InitFileUploadInput, UploadedFileDto } from '@/contracts/uploads';
import { getServer } from '@/core/site/site-store';
import { urlPart } from '@/core/url-part';
import { t } from '@/i18n/locale';
import type { FileTransfer } from '@/platform/file-transfer';
import { fileFacts, sendFile } from '@/platform/files';
import { ApiError, apiHeaders, apiUrl, errorOf, request } from './client';
import { isUnknown } from './failures';

export type FileUploadResult = { recordId: string; name: string; size: number };

export type UploadOptions = {
  signal?: AbortSignal;
  /** Gets whole percents of the bytes; the site still has to file them after the last one. */
  onProgress?: (percent: number) => void;
};

const UploadPlace = z.object({ url: z.string(), contentType: z.string(), key: z.string() });

type Facts = Awaited<ReturnType<typeof fileFacts>>;

/** Uploads a local file: to the place that the site names, or through the site itself when it knows no such place. */
export async function uploadFile(uri: string, name: string, options: UploadOptions = {}): Promise<FileUploadResult> {
  const facts = await fileFacts(uri);
  const answer =
    (await uploadToPlace(uri, name, facts, options)) ??
    (await postFile(uri, `/files/upload?name=${urlPart(name)}`, options));
  const record = UploadedFileDto.parse(answer);
  return { recordId: record.recordId, name: record.name ?? name, size: record.size ?? facts?.size ?? 0 };
}

/** Null when the site names no place, or the file tells no size, without which no place takes it. */
async function uploadToPlace(uri: string, name: string, facts: Facts, options: UploadOptions): Promise<unknown> {
  if (!facts?.size) return null;
  const { signal } = options;
  const file: InitFileUploadInput = { name, size: facts.size, ...(facts.mime ? { mime: facts.mime } : {}) };
  const answer = await request('POST', '/files/uploads', file, { signal }).catch((error) => {
    if (isUnknown(error)) return null;
    throw error;
  });
  const place = UploadPlace.nullable().parse(answer);
  if (!place) return null;

  // The place may be anybody's storage: it gets neither the token nor the client's headers.
  const { status } = await sendFile(uri, {
    method: 'PUT',
    url: place.url,
    headers: { 'Content-Type': place.contentType },
    ...transferOf(options),
  });
  if (!isOk(status)) throw new ApiError('UPLOAD_FAILED', t('上传失败（{status}）', { status: String(status) }), status);
  const finish: FinishFileUploadInput = { uploadKey: place.key, ...file };
  return request('POST', '/files/uploads/finish', finish, { signal });
}

/** Sends a local file to a path of the site that takes the bytes as a whole body, such as that of a picture. */
export async function postFile(uri: string, path: string, options: UploadOptions = {}): Promise<unknown> {
  const siteId = getServer().id;
  const url = apiUrl(path);
  const headers = await apiHeaders({ 'Content-Type': 'application/octet-stream' });
  const { status, body } = await sendFile(uri, { method: 'POST', url, headers, ...transferOf(options) });
  const answer = parse(body);
  if (!isOk(status)) throw errorOf(status, answer, { siteId, headers });
  return answer;
}

const isOk = (status: number): boolean => status >= 200 && status < 300;

const transferOf = ({ signal, onProgress }: UploadOptions): Pick<FileTransfer, 'signal' | 'onProgress'> => ({
  signal,
  onProgress: (sent, total) => {
    if (total > 0) onProgress?.(Math.round((sent / total) * 100));
  },
});

function parse(body: string) {
  try {
    return JSON.parse(body);
  } catch {
    return null;
  }
}
