import { Image } from 'expo-image';

/** Forgets the pictures that were shown, in memory and on the device. */
export const forgetPictures = async (): Promise<void> =>
  void (await Promise.all([Image.clearMemoryCache(), Image.clearDiskCache()]));

/** Draws a local picture again as a JPEG and returns the copy's address. Rejects for what the device can't show. */
export async function toJpeg(uri: string): Promise<string> {
  // Few ever need it, so it isn't loaded with the app.
  const { ImageManipulator, SaveFormat } = await import('expo-image-manipulator');
  const picture = await ImageManipulator.manipulate(uri).renderAsync();
  return (await picture.saveAsync({ format: SaveFormat.JPEG, compress: 0.9 })).uri;
}
