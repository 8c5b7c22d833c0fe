import type { ChatMessageDto } from '@/contracts/messages';
import { urlPart } from '@/core/url-part';
import { extensionOf } from '@/features/messages/file-facts';
import { attachmentsOf, type MessageAttachment, quoteOf } from '@/features/messages/message-model';

/** What chats show of a file by itself. Other pictures, such as photos in HEIC, come as file cards. */
const IMAGE_EXTENSIONS = ['png', 'jpg', 'jpeg', 'gif', 'webp', 'svg'];
const VIDEO_EXTENSIONS = ['mp4', 'webm', 'mov', 'm4v'];

export type AttachmentKind = 'image' | 'video' | 'file';

export function attachmentKind(name: string | undefined): AttachmentKind {
  const extension = extensionOf(name ?? '');
  if (IMAGE_EXTENSIONS.includes(extension)) return 'image';
  return VIDEO_EXTENSIONS.includes(extension) ? 'video' : 'file';
}

export const isVideoFile = (name: string, mime?: string | null): boolean =>
  /video\/(mp4|webm|quicktime|x-m4v)\b/i.test(mime ?? '') || attachmentKind(name) === 'video';

const isMediaAttachment = ({ name }: MessageAttachment): boolean => attachmentKind(name) !== 'file';

/** Whether a message says nothing but pictures and videos. */
export function isMediaOnly(message: ChatMessageDto): boolean {
  if (message.generation?.status === 'streaming' || message.content.text?.trim() || quoteOf(message)) return false;
  const attachments = attachmentsOf(message);
  return attachments.length > 0 && attachments.every(isMediaAttachment);
}

const mediaPath = (what: string) => (fileId: string, viewerId: string) =>
  `/api/v1/files/${urlPart(fileId)}/${what}?u=${urlPart(viewerId)}`;

/** Where the site has what chats show of a file, for one viewer. */
export const mediaPaths = {
  image: mediaPath('image'),
  poster: mediaPath('poster'),
  videoMeta: mediaPath('video-meta'),
  video: mediaPath('video'),
};
