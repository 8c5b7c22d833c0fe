export const canShareFiles = async (): Promise<boolean> => true;

/** A browser keeps what it loaded until the page closes. */
export async function download(url: string, _folders: string[], _name: string): Promise<string> {
  const answer = await fetch(url);
  if (!answer.ok) throw new Error(`The download was answered ${answer.status}`);
  return URL.createObjectURL(await answer.blob());
}

export function deleteDownloads(_folder: string): void {}

export const deleteDownload = (uri: string): void => URL.revokeObjectURL(uri);

type SharedFile = { name: string; mimeType: string };

/** The browser puts the file where it puts all others. */
export async function shareFile(uri: string, { name }: SharedFile): Promise<void> {
  const link = document.createElement('a');
  link.href = uri;
  link.download = name;
  link.click();
}

/** Browsers take no other pictures than PNG. */
export async function copyPicture(uri: string): Promise<void> {
  const picture = await createImageBitmap(await (await fetch(uri)).blob());
  const canvas = new OffscreenCanvas(picture.width, picture.height);
  canvas.getContext('2d')?.drawImage(picture, 0, 0);
  await navigator.clipboard.write([new ClipboardItem({ 'image/png': await canvas.convertToBlob() })]);
}
