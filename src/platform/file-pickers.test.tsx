import type { ImagePickerAsset } from 'expo-image-picker';
import { fromAsset } from './file-pickers';

const NOW = String.raw`\d{4}-\d\d-\d\d_\d\d-\d\d-\d\d`;
const asset = { uri: 'file:///a', width: 1, height: 1, fileSize: 3 };

test.each<[Partial<ImagePickerAsset>, RegExp]>([
  [{ fileName: '合影.heic', mimeType: 'image/heic' }, /^合影\.heic$/],
  [{ fileName: '20270103_182011.jpg' }, /^20270103_182011\.jpg$/],
  [{ fileName: '1000012345.jpg', exif: { DateTimeOriginal: '2027:01:03 18:20:11' } }, /^IMG_2027-01-03_18-20-11\.jpg$/],
  [{ fileName: '3f0c2a6e-9d41-4b7e-8a51-0c6f2e7d1b90.jpeg', mimeType: 'image/jpeg' }, new RegExp(`^IMG_${NOW}\\.jpg$`)],
  [{ mimeType: 'image/svg+xml' }, new RegExp(`^IMG_${NOW}\\.svgxml$`)],
  [{ type: 'video', mimeType: 'video/quicktime' }, new RegExp(`^VID_${NOW}\\.mov$`)],
  [{ type: 'video' }, new RegExp(`^VID_${NOW}\\.mp4$`)],
])('what was picked as %j gets a name', async (picked, name) => {
  expect((await fromAsset({ ...asset, ...picked })).name).toMatch(name);
});
