import type { CreateGroupInput, GroupMember } from '@/contracts/groups';

/** A topic of 2 to 10 characters, or none. */
export function isValidGroupTopic(topic: string): boolean {
  const { length } = [...topic.trim()];
  return length === 0 || (length >= 2 && length <= 10);
}

/** The owner must be one of the members. */
export function createGroupBody({ name, memberIds, ownerId }: CreateGroupInput): CreateGroupInput {
  const topic = name?.trim();
  return {
    ...(topic && { name: topic }),
    memberIds,
    ...(ownerId && memberIds.includes(ownerId) && { ownerId }),
  };
}

export const ownerFirst = <Member extends Pick<GroupMember, 'role'>>(members: readonly Member[]): Member[] => [
  ...members.filter(({ role }) => role === 'owner'),
  ...members.filter(({ role }) => role !== 'owner'),
];
