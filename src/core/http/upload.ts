import { z } from 'zod';
import type { FinishFileUploadInput, InitFileUploadInput } from '@/contracts/uploads';
import { getServer } from '@/core/site/site-store';
import { t } from '@/i18n/locale';
import type { FileTransfer } from '@/platform/file-transfer';
import { fileFacts, sendFile } from '@/platform/files';
import { ApiError, apiHeaders, apiUrl, errorOf, request } from './client';

/** The site's record of an uploaded file, as far as the app reads it. */
export type FileUploadResult = { recordId: string; name: string; size: number };

export type UploadOptions = {
  /** A path that takes the bytes itself, such as that of the avatar. */
  path?: string;
  signal?: AbortSignal;
  /** Gets whole percents of the bytes; the site still has to file them after the last one. */
  onProgress?: (percent: number) => void;
};

const UploadPlace = z.object({ url: z.string(), contentType: z.string(), key: z.string() });

/** Uploads a local file: to the place that the site names, or through the site itself when it knows no such place. */
export async function uploadFile<T = FileUploadResult>(
  uri: string,
  name: string,
  options: UploadOptions = {},
): Promise<T> {
  const throughSite = (path: string) => postBytes<T>(uri, path, options);
  if (options.path) return throughSite(options.path);

  const simplePath = `/files/upload?name=${encodeURIComponent(name)}`;
  const facts = await fileFacts(uri);
  if (!facts?.size) return throughSite(simplePath);

  const { signal } = options;
  const file: InitFileUploadInput = { name, size: facts.size, ...(facts.mime ? { mime: facts.mime } : {}) };
  const answer = await request('POST', '/files/uploads', file, { signal }).catch((error: ApiError) => {
    if (error.status === 404) return null;
    throw error;
  });
  const place = UploadPlace.nullable().parse(answer);
  if (!place) return throughSite(simplePath);

  // The place may be anybody's storage: it gets neither the token nor the client's headers.
  const { status } = await sendFile(uri, {
    method: 'PUT',
    url: place.url,
    headers: { 'Content-Type': place.contentType },
    ...transferOf(options),
  });
  if (!isOk(status)) throw new ApiError('UPLOAD_FAILED', t('上传失败（{status}）', { status: String(status) }), status);
  const finish: FinishFileUploadInput = { uploadKey: place.key, ...file };
  return request('POST', '/files/uploads/finish', finish, { signal }) as Promise<T>;
}

/** Sends a file's bytes to the site as a request's whole body. */
async function postBytes<T>(uri: string, path: string, options: UploadOptions): Promise<T> {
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
