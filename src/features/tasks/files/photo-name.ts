import { isHeic, jpegName } from '@/features/messages/file-facts';

/** What a photo is called on the site, where it arrives as a JPEG if others couldn't show it. */
export function photoName(fileName?: string | null, now = Date.now()): string {
  const name = fileName?.trim() || `IMG_${now}.jpg`;
  return isHeic(name) ? jpegName(name) : name;
}
