import { z } from 'zod';
import { LibraryFileDto } from '@/contracts/files';
import { listOf } from '@/contracts/list-of';
import { type FinishFileUploadInput, type InitFileUploadInput, UploadedFileDto } from '@/contracts/uploads';
import { ApiError, api, apiHeaders, apiUrl, errorOf, request } from '@/core/http/client';
import { isUndecided, isUnknown } from '@/core/http/failures';
import { isDatedSince, siteNow } from '@/core/site/site-clock';
import { getServer } from '@/core/site/site-store';
import { urlPart } from '@/core/url-part';
import { t } from '@/i18n/locale';
import type { FileTransfer } from '@/platform/file-transfer';
import { fileFacts, sendFile } from '@/platform/files';
import { insist } from './insist';

export type FileUploadResult = { recordId: string; name: string; size: number };

export type UploadOptions = {
  signal?: AbortSignal;
  /** Gets whole percents of the bytes; the site still has to file them after the last one. */
  onProgress?: (percent: number) => void;
};

/** For how long the site is asked to file what it has. */
const FILING_MS = 30_000;

const Library = listOf(LibraryFileDto);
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

/** What only has to be filed: the bytes are at a place of the site since then, by its own clock. */
type Placed = { file: FinishFileUploadInput; since: number };

/** What the site was asked to file without an answer, by the local address: the next try begins with asking again. */
const unanswered = new Map<string, Placed>();

/** Null when the site names no place, or the file tells no size, without which no place takes it. */
async function uploadToPlace(uri: string, name: string, facts: Facts, options: UploadOptions): Promise<unknown> {
  if (!facts?.size) return null;
  const file: InitFileUploadInput = { name, size: facts.size, ...(facts.mime ? { mime: facts.mime } : {}) };
  const placed = unanswered.get(uri) ?? (await putAtPlace(uri, file, options));
  if (!placed) return null;
  unanswered.set(uri, placed);
  try {
    const record = await insist(() => fileOnce(placed, options), FILING_MS);
    unanswered.delete(uri);
    return record;
  } catch (error) {
    if (!isUndecided(error)) unanswered.delete(uri);
    throw error;
  }
}

async function putAtPlace(uri: string, file: InitFileUploadInput, options: UploadOptions): Promise<Placed | null> {
  const answer = await request('POST', '/files/uploads', file, { signal: options.signal }).catch((error) => {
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
  return { file: { uploadKey: place.key, ...file }, since: siteNow() };
}

/** Makes a file of what lies at its place. That is gone when an earlier call has done so, and the library has the file. */
async function fileOnce({ file, since }: Placed, { signal }: UploadOptions): Promise<unknown> {
  if (signal?.aborted) throw new Error('The upload was stopped');
  try {
    return await request('POST', '/files/uploads/finish', file, { signal });
  } catch (error) {
    if (!isUnknown(error)) throw error;
    const library = await api.get(`/files?keyword=${urlPart(file.name)}`, () => Library, { signal });
    const isIt = ({ name, size, createdAt }: LibraryFileDto) =>
      name === file.name && size === file.size && isDatedSince(createdAt, since);
    const filed = library.find(isIt);
    if (!filed) throw error;
    return { recordId: filed.id, name: filed.name, size: filed.size };
  }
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

/** As the client reads an answer: null for an empty one, undefined for one that can't be read. */
function parse(body: string) {
  try {
    return body.trim() ? JSON.parse(body) : null;
  } catch {
    return undefined;
  }
}
