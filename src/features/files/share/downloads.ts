import { FileLink, PictureLink } from '@/contracts/files';
import { ApiError, api } from '@/core/http/client';
import { onSignedOut } from '@/core/session/session';
import { t } from '@/i18n/locale';
import { canShareFiles, copyPicture, deleteDownload, deleteDownloads, download, shareFile } from '@/platform/downloads';
import { fileBase, mimeFromName, safeFileName } from '../file-rules';

const DOWNLOADS_FOLDER = 'file-downloads';

function clearDownloads(): void {
  try {
    deleteDownloads(DOWNLOADS_FOLDER);
  } catch {
    // What can't be deleted now goes with the next start.
  }
}

let signedOut = 0;

/** Lets no downloaded file stay on the device longer than until the next start, or than its owner is signed in. */
export function installDownloads(): void {
  clearDownloads();
  onSignedOut(() => {
    signedOut++;
    clearDownloads();
  });
}

function discard(uri: string): void {
  try {
    deleteDownload(uri);
  } catch {
    // It goes with the folder.
  }
}

/** Tells later whether the same person is signed in: what comes late is nothing for whoever holds the device by then. */
function rememberOwner(): () => boolean {
  const before = signedOut;
  return () => before === signedOut;
}

export type FileOptions = {
  /** The approval that gives access to the file. */
  approvalId?: string;
};

/** Downloads a file and offers it to the system; settles when the person is back from there. */
export async function downloadAndShare(id: string, name: string, { approvalId }: FileOptions = {}): Promise<void> {
  const isStillHere = rememberOwner();
  if (!(await canShareFiles())) throw new ApiError('UNAVAILABLE', t('下载失败'), 0);
  const link = await api.get(`${fileBase(id, approvalId)}/url`, () => FileLink.nullable().catch(null));
  if (!link) throw new ApiError('NOT_FOUND', t('文件暂不可用'), 404);
  const safeName = safeFileName(name);
  const uri = await download(link.url, [DOWNLOADS_FOLDER, safeFileName(id)], safeName).catch(() => {
    throw new ApiError('DOWNLOAD_FAILED', t('下载失败'), 0);
  });
  if (isStillHere()) await shareFile(uri, { name, mimeType: mimeFromName(name) });
  else discard(uri);
}

/** Puts a picture on the clipboard, as large as it was uploaded. */
export async function copyImage(id: string, { approvalId }: FileOptions = {}): Promise<void> {
  const isStillHere = rememberOwner();
  const picture = await api.get(`${fileBase(id, approvalId)}/preview`, () => PictureLink.nullable().catch(null));
  if (!picture) throw new ApiError('NOT_IMAGE', t('复制失败'), 0);
  const uri = await download(picture.url, [DOWNLOADS_FOLDER, 'clipboard'], safeFileName(id));
  try {
    if (!isStillHere()) throw new ApiError('UNAUTHORIZED', t('复制失败'), 0);
    await copyPicture(uri);
  } finally {
    discard(uri);
  }
}
