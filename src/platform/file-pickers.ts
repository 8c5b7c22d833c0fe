import { getDocumentAsync } from 'expo-document-picker';
import {
  getCameraPermissionsAsync,
  getPendingResultAsync,
  type ImagePickerAsset,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
} from 'expo-image-picker';
import { fileFacts, firstWritten } from './files';

export type PickedFile = { uri: string; name: string; size: number | null; mime: string | null };

const sizeOf = async (uri: string): Promise<number | null> => (await fileFacts(uri))?.size ?? null;

/** Takes a photo; null when the app may not use the camera, nothing when the user goes back. */
export async function pickFromCamera(): Promise<PickedFile[] | null> {
  const { granted } = await requestCameraPermissionsAsync();
  if (!granted) return null;
  const { assets } = await launchCameraAsync({ mediaTypes: 'images', quality: 0.9, exif: true });
  return Promise.all((assets ?? []).map(fromAsset));
}

/** Chooses pictures of the device, and videos unless they are left out. */
export async function pickFromLibrary(limit: number, videos = true): Promise<PickedFile[]> {
  const { assets } = await launchImageLibraryAsync({
    mediaTypes: videos ? ['images', 'videos'] : 'images',
    allowsMultipleSelection: true,
    selectionLimit: Math.max(1, limit),
    quality: 1,
    exif: true,
  });
  return Promise.all((assets ?? []).map(fromAsset));
}

/**
 * What somebody took with the camera, or chose of the device's pictures, while the system had ended the app; `cameraAt` is
 * when it opened the camera, if it did.
 */
export async function pickedMeanwhile(cameraAt?: number): Promise<PickedFile[]> {
  const result = await getPendingResultAsync();
  if (result && 'assets' in result) return Promise.all((result.assets ?? []).map(fromAsset));
  const photo = cameraAt === undefined ? null : await leftPhoto(cameraAt);
  return photo ? [photo] : [];
}

/**
 * The library forgets the camera when the whole app ends, and leaves the file that it made for the photo just before it
 * opened it: the first one since then. It stays empty when nobody takes any.
 */
async function leftPhoto(cameraAt: number): Promise<PickedFile | null> {
  const first = firstWritten('ImagePicker', cameraAt);
  const facts = first && (await fileFacts(first.uri));
  if (!first || !facts) return null;
  const name = nameFor({ type: 'image' }, 0, new Date(first.writtenAt));
  return { uri: first.uri, name, ...facts };
}

/** Chooses one picture and lets it be cut to a square, as for a portrait; null when the user goes back. */
export async function pickSquarePicture(): Promise<ImagePickerAsset | null> {
  const { assets } = await launchImageLibraryAsync({
    mediaTypes: 'images',
    allowsEditing: true,
    aspect: [1, 1],
    quality: 0.8,
  });
  return assets?.[0] ?? null;
}

/** Asks for the camera ahead of its first use, unless that was decided already. */
export async function offerCamera(): Promise<void> {
  const { granted, canAskAgain } = await getCameraPermissionsAsync();
  if (!granted && canAskAgain) await requestCameraPermissionsAsync();
}

/** Chooses files of any kind. They are copied, since the app may lose sight of the originals. */
export async function pickDocuments(multiple = true): Promise<PickedFile[]> {
  const { assets } = await getDocumentAsync({ multiple, copyToCacheDirectory: true });
  return Promise.all(
    (assets ?? []).map(async ({ uri, name, size, mimeType }) => ({
      uri,
      name,
      size: size ?? (await sizeOf(uri)),
      mime: mimeType ?? null,
    })),
  );
}

/** The `index` tells those apart that were chosen together. */
export async function fromAsset(asset: ImagePickerAsset, index = 0): Promise<PickedFile> {
  const { uri, fileName, fileSize, mimeType } = asset;
  const name = fileName && !SAYS_NOTHING.test(fileName) ? fileName : nameFor(asset, index);
  return { uri, name, size: fileSize ?? (await sizeOf(uri)), mime: mimeType ?? null };
}

/** The counters and ids by which many phones call their pictures; one that begins with a day is no such name. */
const SAYS_NOTHING = /^((?!20\d{6})\d+|[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}|[\da-f]{20,})(\.\w+)?$/i;

const EXTENSIONS: Record<string, string> = { jpeg: 'jpg', quicktime: 'mov' };

type Described = Pick<ImagePickerAsset, 'type' | 'mimeType' | 'exif'>;

function nameFor({ type, mimeType, exif }: Described, index: number, at = new Date()): string {
  const isVideo = type === 'video';
  const subtype = mimeType?.split('/')[1]?.toLowerCase() ?? '';
  const extension = EXTENSIONS[subtype] ?? subtype.replace(/[^a-z0-9]/g, '');
  const parts = [isVideo ? 'VID' : 'IMG', takenAt(exif, at), ...(index ? [index + 1] : [])];
  return `${parts.join('_')}.${extension || (isVideo ? 'mp4' : 'jpg')}`;
}

/** When a picture was taken, as its camera has noted it, or else `at`: "2027-01-03_18-20-11". */
function takenAt(exif: Described['exif'], at: Date): string {
  const noted = /^(\d{4}):(\d\d):(\d\d) (\d\d):(\d\d):(\d\d)/.exec(String(exif?.DateTimeOriginal ?? ''));
  const [year, ...rest] = noted?.slice(1) ?? [
    at.getFullYear(),
    at.getMonth() + 1,
    at.getDate(),
    at.getHours(),
    at.getMinutes(),
    at.getSeconds(),
  ];
  const [month, day, ...time] = rest.map((part) => String(part).padStart(2, '0'));
  return `${year}-${month}-${day}_${time.join('-')}`;
}
