import { Directory, File, Paths } from 'expo-file-system';
import type { FileFacts, FileTransfer, TransferAnswer } from './file-transfer';

/** The size and type of a local file; null when it can't be read. */
export async function fileFacts(uri: string): Promise<FileFacts | null> {
  try {
    const { size, type } = new File(uri);
    // The types hide that the system may know neither.
    return size ? { size, mime: type?.trim() || null } : null;
  } catch {
    return null;
  }
}

/** By how much the clock of the files may be behind the device's. */
const LAG_MS = 100;

/** Of all that was written into a folder of the app's cache since a moment of the device, what came first. */
export function firstWritten(folder: string, since: number): { uri: string; writtenAt: number } | null {
  const directory = new Directory(Paths.cache, folder);
  const files = directory.exists ? directory.list().filter((one) => one instanceof File) : [];
  const written = files.map(({ uri, modificationTime }) => ({ uri, writtenAt: modificationTime ?? 0 }));
  const fresh = written.filter(({ writtenAt }) => writtenAt > since - LAG_MS);
  return fresh.sort((a, b) => a.writtenAt - b.writtenAt)[0] ?? null;
}

/** Sends a local file's bytes as a request's whole body. Rejects only when no answer comes. */
export async function sendFile(uri: string, transfer: FileTransfer): Promise<TransferAnswer> {
  const { method, url, headers, signal, onProgress } = transfer;
  const { status, body } = await new File(uri).upload(url, {
    httpMethod: method,
    headers,
    signal,
    onProgress: ({ bytesSent, totalBytes }) => onProgress?.(bytesSent, totalBytes),
  });
  return { status, body };
}
