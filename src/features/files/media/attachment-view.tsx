import type { MessageAttachment } from '@/features/messages/message-model';
import { FileCard } from './file-card';
import { ImageAttachment } from './image-attachment';
import { attachmentKind } from './media';

const VIEWS = { image: ImageAttachment, video: FileCard, file: FileCard };

/** A file that goes along with a message or a result. It shows as much as its name promises, and opens when tapped. */
export function AttachmentView({ attachment }: { attachment: MessageAttachment }) {
  const View = VIEWS[attachmentKind(attachment.name)];
  return <View attachment={attachment} />;
}
