import type { MessageAttachment } from '@/features/messages/message-model';
import { FileCard } from './file-card';
import { ImageAttachment } from './image-attachment';
import { attachmentKind } from './media';
import { VideoAttachment } from './video-attachment';

/** A file that goes along with a message or a result. It shows as much as its name promises, and opens when tapped. */
export function AttachmentView({ attachment }: { attachment: MessageAttachment }) {
  switch (attachmentKind(attachment.name)) {
    case 'image':
      return <ImageAttachment attachment={attachment} />;
    case 'video':
      return <VideoAttachment attachment={attachment} />;
    default:
      return <FileCard attachment={attachment} />;
  }
}
