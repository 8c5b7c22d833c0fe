import type { FileFacts, FileTransfer, TransferAnswer } from './file-transfer';

/** A browser's files are reached through the "blob:" and "data:" addresses that the pickers give. */
const readFile = async (uri: string): Promise<Blob> => (await fetch(uri)).blob();

/** The size and type of a local file; null when it can't be read. */
export async function fileFacts(uri: string): Promise<FileFacts | null> {
  try {
    const { size, type } = await readFile(uri);
    return { size, mime: type.trim() || null };
  } catch {
    return null;
  }
}

/** A browser keeps no such folder. */
export const firstWritten = (_folder: string, _since: number): { uri: string; writtenAt: number } | null => null;

/** Sends a local file's bytes as a request's whole body. Rejects only when no answer comes. */
export async function sendFile(uri: string, transfer: FileTransfer): Promise<TransferAnswer> {
  const { method, url, headers, signal, onProgress } = transfer;
  const file = await readFile(uri);
  signal?.throwIfAborted();
  // Unlike fetch, this kind of request tells how much has been sent.
  const sending = new XMLHttpRequest();
  const stop = () => sending.abort();
  signal?.addEventListener('abort', stop);
  try {
    return await new Promise((resolve, reject) => {
      sending.open(method, url);
      for (const [name, value] of Object.entries(headers)) sending.setRequestHeader(name, value);
      sending.upload.onprogress = ({ loaded, total }) => onProgress?.(loaded, total);
      sending.onload = () => resolve({ status: sending.status, body: sending.responseText });
      sending.onerror = () => reject(new Error('The upload got no answer'));
      sending.onabort = () => reject(new DOMException('The upload was stopped', 'AbortError'));
      sending.send(file);
    });
  } finally {
    signal?.removeEventListener('abort', stop);
  }
}
