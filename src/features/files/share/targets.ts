import type { AttachmentRef, ConversationDto, SendMessageInput } from '@/contracts/conversations';
import type { DirectoryMember } from '@/contracts/people';
import { displayTitle } from '@/features/conversations/titles';
import { kindName } from '@/features/messages/kind-name';
import { byName } from '@/features/people/name-order';
import { inOneLine } from '@/ui';

/** Where a file can be sent: a group, or a colleague, with whom there may be no chat yet. */
export type SendTarget = {
  key: string;
  name: string;
  /** Department and position. */
  meta: string;
  /** When something was last written there, in milliseconds; 0 for never. */
  at: number;
} & (
  | { kind: 'group'; conversationId: string; members: ConversationDto['memberPreview'] }
  | { kind: 'person'; conversationId: string | undefined; employeeId: string }
);

const timeOf = (chat: ConversationDto | undefined): number => Date.parse(chat?.lastMessageAt ?? '') || 0;

const groupTarget = (group: ConversationDto): SendTarget => ({
  kind: 'group',
  key: `g:${group.id}`,
  conversationId: group.id,
  name: displayTitle(group.title) || kindName('群聊'),
  meta: '',
  at: timeOf(group),
  members: group.memberPreview,
});

const personTarget = (member: DirectoryMember, chat?: ConversationDto): SendTarget => ({
  kind: 'person',
  key: `p:${member.id}`,
  conversationId: chat?.id,
  employeeId: member.id,
  name: member.name,
  meta: inOneLine(member.departmentName, member.positionName),
  at: timeOf(chat),
});

/** Groups first, then colleagues, each with the latest chats before the others. */
export function sendTargets(chats: readonly ConversationDto[], colleagues: readonly DirectoryMember[]): SendTarget[] {
  const groups = chats.filter(({ type, dissolvedAt }) => type === 'group' && !dissolvedAt).map(groupTarget);
  const direct = new Map(chats.flatMap((chat) => (chat.type === 'direct' ? [[chat.counterpart?.id, chat]] : [])));
  const people = colleagues.map((member) => personTarget(member, direct.get(member.id)));
  return [...groups.sort((a, b) => b.at - a.at), ...people.sort((a, b) => b.at - a.at || byName(a.name, b.name))];
}

export function filterTargets(targets: readonly SendTarget[], search: string): SendTarget[] {
  const wanted = search.trim().toLowerCase();
  return targets.filter(({ name, meta }) => `${name} ${meta}`.toLowerCase().includes(wanted));
}

const FILES_PER_MESSAGE = 5;

/** The messages that carry so many files; the first one says what is to be said. */
export function messageBodies(files: readonly AttachmentRef[], note: string): SendMessageInput[] {
  const bodies: SendMessageInput[] = [];
  for (let from = 0; from < files.length; from += FILES_PER_MESSAGE)
    bodies.push({ attachments: files.slice(from, from + FILES_PER_MESSAGE) });
  const text = note.trim();
  if (text && bodies[0]) bodies[0].text = text;
  return bodies;
}
