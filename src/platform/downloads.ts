import { setImageAsync } from 'expo-clipboard';
import { Directory, File, Paths } from 'expo-file-system';
import { isAvailableAsync, shareAsync } from 'expo-sharing';
import { untilInFront } from './until-in-front';

/** Whether the system has a way to hand a file to other apps, or to keep it. */
export const canShareFiles = (): Promise<boolean> => isAvailableAsync();

/** Loads an address into a folder of the app's cache, in place of a file of the same name; returns where it is. */
export async function download(url: string, folders: string[], name: string): Promise<string> {
  const folder = new Directory(Paths.cache, ...folders);
  folder.create({ intermediates: true, idempotent: true });
  // The library leaves brackets as they are, and Android reads no address that holds any.
  const place = Paths.join(folder, name).replaceAll('[', '%5B').replaceAll(']', '%5D');
  return (await File.downloadFileAsync(url, new File(place), { idempotent: true })).uri;
}

/** Deletes a folder of the app's cache with all that is in it. */
export function deleteDownloads(folder: string): void {
  const directory = new Directory(Paths.cache, folder);
  if (directory.exists) directory.delete();
}

export const deleteDownload = (uri: string): void => new File(uri).delete();

type SharedFile = { name: string; mimeType: string };

let sharing: Promise<unknown> = Promise.resolve();

/**
 * Settles when the person is back from the system's sheet. That refuses a second file while it is open, and Android opens
 * none behind other apps: whatever comes then waits its turn.
 */
export function shareFile(uri: string, { name, mimeType }: SharedFile): Promise<void> {
  const shared = sharing.then(untilInFront).then(() => shareAsync(uri, { mimeType, dialogTitle: name }));
  sharing = shared.catch(() => {});
  return shared;
}

/** Puts a downloaded picture on the clipboard. */
export const copyPicture = async (uri: string): Promise<void> => setImageAsync(await new File(uri).base64());
