import type { ImagePickerAsset } from 'expo-image-picker';
import { fromAsset } from './file-pickers';

const asset = { uri: 'file:///a', width: 1, height: 1, fileSize: 3 };

test.each<[Partial<ImagePickerAsset>, RegExp]>([
  [{ fileName: '合影.heic', mimeType: 'image/heic' }, /^合影\.heic$/],
  [{ mimeType: 'image/jpeg' }, /^IMG_\d+\.jpg$/],
  [{ mimeType: 'image/svg+xml' }, /^IMG_\d+\.svgxml$/],
  [{}, /^IMG_\d+\.jpg$/],
  [{ type: 'video', mimeType: 'video/quicktime' }, /^VID_\d+\.mov$/],
  [{ type: 'video' }, /^VID_\d+\.mp4$/],
])('what was picked as %j gets a name', async (picked, name) => {
  expect((await fromAsset({ ...asset, ...picked })).name).toMatch(name);
});
