import type { ConversationDto } from '@/contracts/conversations';
import { AssistantAvatar } from './assistant-avatar';
import { SIZE } from './avatar-shape';
import { GroupAvatar } from './group-avatar';
import { PersonAvatar } from './person-avatar';
import { WorkAvatar } from './work-avatar';

type ConversationAvatarProps = {
  conversation: Pick<ConversationDto, 'id' | 'type' | 'memberPreview'> & {
    counterpart?: { id: string; avatarFileId?: string | null } | null;
  };
  title: string;
  size?: number;
};

/** What stands for a conversation, wherever it is named. */
export function ConversationAvatar({ conversation, title, size = SIZE }: ConversationAvatarProps) {
  const { id, type, counterpart, memberPreview } = conversation;
  if (type === 'assistant') return <AssistantAvatar size={size} />;
  if (type === 'work') return <WorkAvatar id={id} size={size} />;
  if (type !== 'direct') return <GroupAvatar title={title} members={memberPreview} size={size} />;
  return <PersonAvatar employeeId={counterpart?.id} fileId={counterpart?.avatarFileId} name={title} size={size} />;
}
