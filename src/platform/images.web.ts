/** A browser looks after its pictures itself. */
export const forgetPictures = async (): Promise<void> => {};

/** Draws a local picture again as a JPEG and returns the copy's address. Rejects for what the browser can't show. */
export async function toJpeg(uri: string): Promise<string> {
  const picture = await createImageBitmap(await (await fetch(uri)).blob());
  const canvas = new OffscreenCanvas(picture.width, picture.height);
  canvas.getContext('2d')?.drawImage(picture, 0, 0);
  return URL.createObjectURL(await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 }));
}
