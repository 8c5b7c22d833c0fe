import { File } from 'expo-file-system';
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
