import { type GroupSystemEvent, groupSystemText } from '@/contracts/chat-texts';
import { CreateGroupInput, type GroupDetail, InviteMembersInput, RenameGroupInput } from '@/contracts/groups';
import type { Person } from '../enterprise';
import { alreadyOver, forbidden, notFound, Problem } from '../http';
import { now } from '../moments';
import type { Site } from '../site';
import type { Talk, Talks } from './talks';

const MAX_NAMES = 3;

const namesOf = (people: Person[]): string => people.map(({ name }) => name).join('、');

export function groupRoutes({ on, enterprise }: Site, talks: Talks) {
  const personOf = (id: string) => enterprise.personOf(id);

  function groupOf(id: string, me: Person): Talk {
    const group = talks.get(id, me.id);
    if (group.type !== 'group') throw notFound('群聊不存在');
    return group;
  }

  /** A group that can still be changed, and by whom. */
  function livingGroup(id: string, me: Person, who: 'member' | 'owner' = 'member'): Talk {
    const group = groupOf(id, me);
    if (group.dissolvedAt) throw alreadyOver('该群聊已解散');
    if (who === 'owner' && group.ownerId !== me.id) throw forbidden('仅群主可以进行此操作');
    return group;
  }

  /** Tells in the conversation what happened to the group. */
  function note(group: Talk, templateKey: GroupSystemEvent, params: Record<string, string>) {
    const text = groupSystemText(templateKey, params) ?? '';
    const content = { text, templateKey, params };
    talks.append(group, { senderType: 'system', senderId: null, kind: 'system_note', content });
  }

  const detailOf = (group: Talk, me: Person): GroupDetail => ({
    id: group.id,
    name: group.title ?? '新群聊',
    ownerId: group.ownerId,
    members: talks.membersOf(group).map(({ id, name, department, position }) => ({
      employeeId: id,
      name,
      departmentName: department,
      positionName: position,
      role: id === group.ownerId ? 'owner' : 'member',
      joinedAt: group.seats.get(id)!.joinedAt,
    })),
    dissolvedAt: group.dissolvedAt,
    isOwner: group.ownerId === me.id,
  });

  on('POST /groups', { body: CreateGroupInput }, ({ me, body }) => {
    const others = [...new Set(body.memberIds)].filter((id) => id !== me.id).map(personOf);
    const title = body.name || namesOf([me, ...others].slice(0, MAX_NAMES));
    const ownerId = others.some(({ id }) => id === body.ownerId) ? body.ownerId : me.id;
    const group = talks.open({ type: 'group', title, ownerId }, [me.id, ...others.map(({ id }) => id)]);
    note(group, 'GROUP-SYSTEM-CREATE-01', { actor: me.name, members: namesOf(others) });
    return talks.entryFor(group, me.id);
  });
  on('GET /groups/:id', {}, ({ me, params }) => detailOf(groupOf(params.id!, me), me));

  on('PATCH /groups/:id', { body: RenameGroupInput }, ({ me, params, body }) => {
    const group = livingGroup(params.id!, me, 'owner');
    group.title = body.name;
    note(group, 'GROUP-SYSTEM-RENAME-01', { actor: me.name, name: body.name });
  });
  on('POST /groups/:id/members', { body: InviteMembersInput }, ({ me, params, body }) => {
    const group = livingGroup(params.id!, me);
    const added = body.memberIds.filter((id) => !group.seats.has(id)).map(personOf);
    if (added.some(({ status }) => status !== 'active')) throw new Problem(409, 'CONFLICT', '该成员已离职或停用');
    if (!added.length) return;
    for (const { id } of added) talks.join(group, id);
    note(group, 'GROUP-SYSTEM-MEMBER-JOIN-01', { actor: me.name, members: namesOf(added) });
  });
  on('DELETE /groups/:id/members/:employeeId', {}, ({ me, params }) => {
    const group = livingGroup(params.id!, me, 'owner');
    const member = personOf(params.employeeId!);
    if (member.id === me.id) throw new Problem(409, 'CONFLICT', '群主不能移出自己');
    if (!group.seats.has(member.id)) throw notFound('该成员不在群聊中');
    talks.leave(group, member.id);
    note(group, 'GROUP-SYSTEM-MEMBER-REMOVE-01', { actor: me.name, members: member.name });
  });

  /** An owner who leaves hands the group to its newest member; an empty one ends. */
  on('POST /groups/:id/leave', {}, ({ me, params }) => {
    const group = livingGroup(params.id!, me);
    talks.leave(group, me.id);
    const successor = group.ownerId === me.id ? talks.membersOf(group).at(-1) : undefined;
    if (!successor) {
      if (group.seats.size === 0) talks.remove(group);
      else note(group, 'GROUP-SYSTEM-MEMBER-LEAVE-01', { actor: me.name });
      return {};
    }
    group.ownerId = successor.id;
    note(group, 'GROUP-SYSTEM-OWNER-TRANSFER-01', { actor: me.name, successor: successor.name });
    return { newOwnerName: successor.name };
  });
  on('POST /groups/:id/dissolve', {}, ({ me, params }) => {
    const group = livingGroup(params.id!, me, 'owner');
    group.dissolvedAt = now();
    note(group, 'GROUP-SYSTEM-DISSOLVED-01', { actor: me.name });
  });
}
