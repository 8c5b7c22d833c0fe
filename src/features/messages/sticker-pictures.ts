import type { StickerRef } from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';
import { findSticker, stickerFallbackText } from '@/contracts/stickers';

export type FoundSticker = NonNullable<ReturnType<typeof findSticker>>;

/** The pictures that came with the app, by pack and sticker. */
const PICTURES: Record<string, number | undefined> = {
  'axiu/hi': require('../../../assets/stickers/axiu/hi.webp'),
  'axiu/hmm': require('../../../assets/stickers/axiu/hmm.webp'),
  'axiu/overwhelmed': require('../../../assets/stickers/axiu/overwhelmed.webp'),
  'axiu/idea': require('../../../assets/stickers/axiu/idea.webp'),
  'axiu/got-it': require('../../../assets/stickers/axiu/got-it.webp'),
  'axiu/wow': require('../../../assets/stickers/axiu/wow.webp'),
  'axiu/really': require('../../../assets/stickers/axiu/really.webp'),
  'axiu/on-my-way': require('../../../assets/stickers/axiu/on-my-way.webp'),
  'axiu/hehe': require('../../../assets/stickers/axiu/hehe.webp'),
  'axiu/love': require('../../../assets/stickers/axiu/love.webp'),
};

export const pictureOf = ({ pack, sticker }: FoundSticker) => PICTURES[`${pack.id}/${sticker.id}`];

/** The sticker that a message is, as far as the app has its picture. */
export function stickerOf({ content }: Pick<ChatMessageDto, 'content'>): FoundSticker | null {
  const found = findSticker(content.sticker as Partial<StickerRef> | undefined);
  return found && pictureOf(found) ? found : null;
}

/** A sticker without words. Its text only stands in for the picture where there is none. */
export function isBareSticker(message: Pick<ChatMessageDto, 'content'>): boolean {
  const found = stickerOf(message);
  const { text } = message.content;
  return found !== null && (!text || text === stickerFallbackText(found.sticker));
}
