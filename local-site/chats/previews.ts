import { AttachmentRef, StickerRef } from '@/contracts/conversations';
import { listOf } from '@/contracts/list-of';
import type { ChatMessageDto } from '@/contracts/messages';
import { findSticker, stickerFallbackText } from '@/contracts/stickers';

const Attachments = listOf(AttachmentRef);

/** The files that went along with a message. */
export const filesOf = ({ content }: Pick<ChatMessageDto, 'content'>): AttachmentRef[] =>
  content.attachments ? Attachments.parse(content.attachments) : [];

/** A message as one line of the list. */
export function previewOf(message: Pick<ChatMessageDto, 'kind' | 'content'>): string | null {
  const { kind, content } = message;
  if (kind === 'call') return '[语音通话]';
  const sticker = findSticker(StickerRef.safeParse(content.sticker).data);
  if (sticker) return stickerFallbackText(sticker.sticker);
  const [attachment] = filesOf(message);
  return content.text || (attachment ? `[文件] ${attachment.name}` : null);
}
