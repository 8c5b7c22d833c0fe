import { onSignedOut } from '@/core/session/session';
import { deleteDownload } from '@/platform/downloads';

/** The device's copies of pictures that it has uploaded, by file: they show until the site's own have come. */
const copies = new Map<string, string>();
onSignedOut(() => copies.clear());

export const ownPicture = (fileRecordId: string): string | undefined => copies.get(fileRecordId);

export const keepOwnPicture = (fileRecordId: string, uri: string): void => void copies.set(fileRecordId, uri);

/** Takes a chosen file's copy off the device, once the site has what it holds. */
export function dropCopy(uri: string): void {
  try {
    deleteDownload(uri);
  } catch {
    // The system has been faster.
  }
}

export function dropOwnPicture(fileRecordId: string): void {
  const uri = copies.get(fileRecordId);
  copies.delete(fileRecordId);
  if (uri) dropCopy(uri);
}
