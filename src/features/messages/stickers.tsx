import { Image } from 'expo-image';
import { t } from '@/i18n/locale';
import { type FoundSticker, pictureOf } from './sticker-pictures';

export function StickerImage({ sticker, size = 120 }: { sticker: FoundSticker; size?: number }) {
  return (
    <Image
      role="img"
      accessibilityLabel={t(sticker.sticker.label)}
      source={pictureOf(sticker)}
      contentFit="contain"
      style={{ width: size, height: size }}
    />
  );
}
