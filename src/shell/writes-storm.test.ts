import type { ProjectRole } from '@/contracts/spaces';
import type { TaskDetailDto } from '@/contracts/tasks';
import { isUndecided } from '@/core/http/failures';
import { queryClient } from '@/core/query/query-client';
import { failureIfAny, testInStorms } from '@/core/write/bad-line.fixture';
import {
  deleteConversation,
  renameConversation,
  setArchived,
  setPinned,
} from '@/features/conversations/conversations.data';
import {
  addMembers,
  dissolveGroup,
  leaveGroup,
  removeMember,
  renameGroup,
} from '@/features/conversations/groups/groups.data';
import { markConversationRead } from '@/features/conversations/mark-read.data';
import { markRemindersRead } from '@/features/reminders/reminders.data';
import * as spaces from '@/features/space-kit/spaces.data';
import { deleteTask } from '@/features/tasks/tasks.data';
import { meetingApi } from '@/features/work/meetings/meeting-api';
import { Talks } from '../../local-site/chats/talks';
import { sampleId } from '../../local-site/company';
import type { Person } from '../../local-site/enterprise';
import type { InProcessSite } from '../../local-site/in-process';
import { Meetings } from '../../local-site/meetings/meetings';
import { Minutes } from '../../local-site/meetings/minutes';
import { Reminders } from '../../local-site/reminders/reminders';
import { Spaces } from '../../local-site/spaces/spaces';
import { Tasks } from '../../local-site/tasks/tasks';

/** A write, and whether the site shows what it was to do. */
type Write = [told: string, write: () => Promise<unknown>, isSo: () => boolean];

function chatWrites(site: InProcessSite, lin: Person): Write[] {
  const talks = site.of(Talks);
  const [chen, wei] = (['chen', 'wei'] as const).map((key) => site.enterprise.named(key)) as [Person, Person];
  const open = (type: 'group' | 'work', people: Person[], title: string) =>
    talks.open(
      { type, title, ownerId: people[0]!.id },
      people.map(({ id }) => id),
    );
  const [own, other, work] = [
    open('group', [lin, chen], '周末'),
    open('group', [chen, lin], '例会'),
    open('work', [lin], ''),
  ];
  const rowOf = (talk: typeof own) => talks.entryFor(talk, lin.id);
  const isIn = (talk: typeof own, { id }: Person) => talk.seats.has(id);
  return [
    ['a chat is pinned', () => setPinned(queryClient, work.id, true), () => rowOf(work).pinned],
    ['it is given a name', () => renameConversation(queryClient, work.id, '周报'), () => work.title === '周报'],
    ['it is put away', () => setArchived(queryClient, work.id, true), () => rowOf(work).archived === true],
    ['it is deleted', () => deleteConversation(queryClient, rowOf(work)), () => !talks.of(lin.id).includes(work)],
    ['a group is read', () => markConversationRead(queryClient, rowOf(other)), () => !rowOf(other).unread],
    ['somebody joins it', () => addMembers(own.id, [wei.id]), () => isIn(own, wei)],
    ['somebody is sent away', () => removeMember(own.id, chen.id), () => !isIn(own, chen)],
    ['the group is renamed', () => renameGroup(own.id, '周日'), () => own.title === '周日'],
    ['it is dissolved', () => dissolveGroup(own.id), () => own.dissolvedAt !== null],
    ['one leaves a group', () => leaveGroup(queryClient, other.id), () => !isIn(other, lin)],
  ];
}

function workWrites(site: InProcessSite, lin: Person): Write[] {
  const chen = site.enterprise.named('chen');
  const tasks = site.of(Tasks);
  const plan = { plannedStartAt: '2027-03-01T09:00:00Z', plannedEndAt: '2027-03-05T09:00:00Z' };
  const { id, revision } = tasks.create(lin, lin, { title: '画原型', priority: 'low', ...plan });
  tasks.act(lin, id, { action: 'cancel', reason: '不用了', actionId: 'a', expectedRevision: revision });
  const reminders = site.of(Reminders);
  const unread = () => reminders.of(lin.id).filter(({ readAt }) => !readAt);
  const space = site.of(Spaces).open({ name: '审计' }, lin, [lin.id, chen.id]);
  const roleOf = (one: Person): ProjectRole | undefined => space.roles.get(one.id);
  site.of(Minutes).paceMs = 0;
  const held = site.of(Meetings).get(lin, sampleId('meeting', '客户访谈复盘'));
  held.recordingStatus = 'paused';
  return [
    ['a task is deleted', () => deleteTask(id), () => !tasks.of(lin).some((one: TaskDetailDto) => one.id === id)],
    [
      'reminders are read',
      () =>
        markRemindersRead(
          queryClient,
          unread().map((one) => one.id),
        ),
      () => !unread().length,
    ],
    ['a recording ends', () => meetingApi.finishRecording(held.id), () => held.recordingStatus === 'stopped'],
    [
      'a space’s manager rests',
      () => spaces.tellManager(space.id, { status: 'paused' }),
      () => space.manager.status === 'paused',
    ],
    ['somebody leaves the space', () => spaces.removeMember(space.id, chen.id), () => roleOf(chen) === undefined],
    ['it is closed', () => spaces.turnSpace(space.id, 'closed'), () => space.status === 'closed'],
  ];
}

testInStorms('what is done once is done, and no second press is refused', async (site, lin) => {
  for (const [told, write, isSo] of [...chatWrites(site, lin), ...workWrites(site, lin)]) {
    for (let isAnswered = false; !isAnswered; ) {
      const error = await failureIfAny(write());
      isAnswered = !isUndecided(error);
      if (isAnswered) expect([told, error, isSo()]).toEqual([told, null, true]);
    }
  }
});
