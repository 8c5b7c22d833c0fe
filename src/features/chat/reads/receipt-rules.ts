import type { ConversationDto, ConversationReadCursor, ConversationReadsDto } from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';
import { isOptimistic, isSurelyMine } from '@/features/messages/message-model';
import { t } from '@/i18n/locale';

/** What a conversation itself says of who reads it. */
export type ReadConversation = Pick<ConversationDto, 'type' | 'counterpart' | 'counterpartLastReadSeq'>;

/** How far each of the others has read. */
export type ReadCursors = readonly ConversationReadCursor[];

/** My message that tells who has read it. In a direct chat an answer says enough. */
export function receiptMessageId(
  messages: readonly ChatMessageDto[],
  myId: string | null,
  type: ConversationDto['type'],
): string | null {
  if (!myId) return null;
  const canTell = (message: ChatMessageDto) =>
    message.kind === 'text' && isSurelyMine(message, myId) && !isOptimistic(message);
  const last = type === 'direct' ? messages.at(-1) : messages.findLast(canTell);
  return last && canTell(last) ? last.id : null;
}

/** A new answer may have been on its way while somebody read on. */
export function keepFurthestReads(
  before: ConversationReadsDto | undefined,
  after: ConversationReadsDto,
): ConversationReadsDto {
  const known = new Map(before?.members.map(({ employeeId, lastReadSeq }) => [employeeId, lastReadSeq]));
  const members = after.members.map((member) => {
    const lastReadSeq = Math.max(member.lastReadSeq, known.get(member.employeeId) ?? 0);
    return { ...member, lastReadSeq };
  });
  return { ...after, members };
}

export function advanceRead(
  reads: ConversationReadsDto,
  employeeId: string,
  lastReadSeq: number,
): ConversationReadsDto {
  const hasRead = (member: ConversationReadCursor) =>
    member.employeeId === employeeId && member.lastReadSeq < lastReadSeq;
  if (!reads.members.some(hasRead)) return reads;
  return { ...reads, members: reads.members.map((member) => (hasRead(member) ? { ...member, lastReadSeq } : member)) };
}

/** What a direct chat itself says of its other person, on sites that tell no more. */
export function directFallbackCursors({
  type,
  counterpart,
  counterpartLastReadSeq,
}: ReadConversation): ReadCursors | null {
  if (type !== 'direct' || !counterpart || counterpartLastReadSeq == null) return null;
  const { id: employeeId, name, avatarFileId = null } = counterpart;
  return [{ employeeId, name, avatarFileId, lastReadSeq: counterpartLastReadSeq, joinedAt: '', joinedSeq: 0 }];
}

/** What stands before and after the number in a text, which differs between languages. */
export function countedParts(text: string): { before: string; after: string } {
  const [before = '', after = ''] = t(text).split('{n}');
  return { before: before.trim(), after: after.trim() };
}
