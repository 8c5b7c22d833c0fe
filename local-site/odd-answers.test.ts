import { isDeepStrictEqual } from 'node:util';
import type { z } from 'zod';
import { ApprovalInstanceDto } from '@/contracts/approvals';
import { BusinessCardDto, DraftDto, PendingItemDto } from '@/contracts/cards';
import { ConversationDto, ConversationReadCursor } from '@/contracts/conversations';
import { LibraryFileDto } from '@/contracts/files';
import { GroupDetail } from '@/contracts/groups';
import { MeetingTaskRow, MinutesDto, TranscriptSegmentDto } from '@/contracts/meeting-records';
import { MeetingDto } from '@/contracts/meetings';
import { ChatMessageDto } from '@/contracts/messages';
import { DirectoryMember } from '@/contracts/people';
import { ReminderDto } from '@/contracts/reminders';
import { ExecutionCardDto, PlanCardDto } from '@/contracts/runs';
import { ScheduleDto } from '@/contracts/schedules';
import {
  ProjectCard,
  ProjectDetail,
  ProjectMemberDto,
  ProjectPlanDraftDto,
  ProjectQuestionDto,
  ProjectStageDto,
  ProjectTaskRow,
} from '@/contracts/spaces';
import { TaskDetailDto, TaskDto, TaskRequestDto } from '@/contracts/tasks';
import { Approvals } from './approvals/approvals';
import { Calls } from './calls/calls';
import { Cards } from './cards/cards';
import { Talks } from './chats/talks';
import { Library } from './files/library';
import { InProcessSite } from './in-process';
import { Meetings } from './meetings/meetings';
import { Minutes } from './meetings/minutes';
import { People } from './people/people';
import { Reminders } from './reminders/reminders';
import { Runs } from './runs/runs';
import { Schedules } from './schedule/schedules';
import { Spaces } from './spaces/spaces';
import { TaskRequests } from './tasks/task-requests';
import { Tasks } from './tasks/tasks';

type Json = Record<string, unknown>;
type Path = (string | number)[];

const site = new InProcessSite();
const FAMILIES = [Approvals, Calls, Cards, Library, Meetings, Minutes, People, Reminders, Runs, Schedules, Spaces];
for (const Family of [...FAMILIES, Talks, TaskRequests, Tasks]) site.of<object>(Family);
const lin = site.enterprise.named('lin');
const ask = (address: string) => site.ask(lin, 'GET', address) as Json & Json[];
const post = (address: string, body: object) => site.ask(lin, 'POST', address, body) as Json;

const messagesIn = (id: unknown) => ask(`/conversations/${id}/messages`).messages as Json[];
/** What the site answers at the address of each thing in a list. */
const each = (list: Json[], addressOf: (thing: Json) => string | false) =>
  list.flatMap((thing) => ask(addressOf(thing) || '/calls/active'));
const ofMeetings = (page: string) =>
  each(
    ask('/schedules?from=2000-01-01T00:00:00Z&to=2100-01-01T00:00:00Z'),
    ({ sourceMeetingId: id }) => Boolean(id) && `/meetings/${id}${page}`,
  );
const ofSpaces = (page: string) => each(ask('/projects?status=active'), ({ id }) => `/projects/${id}${page}`);
const ofAssistant = () => messagesIn(ask('/conversations/assistant').id).map(({ content }) => content as Json);

beforeAll(async () => {
  jest.useFakeTimers();
  const say = async (id: unknown, text: string) => {
    post(`/conversations/${id}/messages`, { text });
    await jest.advanceTimersByTimeAsync(60_000);
  };
  const { id } = post('/projects', { name: '年度审计', managerEnabled: true });
  await jest.advanceTimersByTimeAsync(60_000);
  await say(ask(`/projects/${id}`).conversationId, '月底交付，请给出计划');
  for (const text of ['准备发布会的材料', '建两个任务：订花、订餐'])
    await say(ask('/conversations/assistant').id, text);
  jest.useRealTimers();
});

/**
 * Without these a thing can't be told from others or put in its place, would be saved damaged, or has nothing to say.
 */
const NEEDED = /^(id|\w+Id|seq|index|key|objectType|startAt|endAt|recurrence|\w*[cC]ontent|text|label|value)$/;

function placesIn(value: unknown, path: Path = []): Path[] {
  if (value === null || typeof value !== 'object') return typeof path.at(-1) === 'string' ? [path] : [];
  const places = Array.isArray(value)
    ? value.flatMap((part, index) => placesIn(part, [...path, index]))
    : Object.entries(value).flatMap(([key, part]) => (NEEDED.test(key) ? [] : placesIn(part, [...path, key])));
  // An entry that can't be read may leave its list.
  return typeof path.at(-1) === 'string' ? [path, ...places] : places;
}

/** A copy in which something else stands in a place, or nothing. */
function withOdd(value: unknown, [key, ...rest]: Path, odd: unknown): unknown {
  if (key === undefined) return odd;
  const part = withOdd(Object(value)[key], rest, odd);
  return Array.isArray(value)
    ? value.map((one, index) => (index === key ? part : one))
    : { ...Object(value), [key]: part };
}

const ODD = [undefined, null, { newer: true }];

test.each<[name: string, record: z.ZodType, answers: () => Json[]]>([
  ['conversations', ConversationDto, () => ask('/conversations')],
  [
    'who has read',
    ConversationReadCursor,
    () => ask('/conversations').flatMap(({ id }) => ask(`/conversations/${id}/reads`).members as Json[]),
  ],
  ['messages', ChatMessageDto, () => ask('/conversations').flatMap(({ id }) => messagesIn(id))],
  ['groups', GroupDetail, () => each(ask('/conversations'), ({ id, type }) => type === 'group' && `/groups/${id}`)],
  ['colleagues', DirectoryMember, () => ask('/directory/members')],
  ['files', LibraryFileDto, () => ask('/files')],
  ['reminders', ReminderDto, () => ask('/work/reminders')],
  ['what waits', PendingItemDto, () => ask('/intents/pending')],
  ['entries of the calendar', ScheduleDto, () => ask('/schedules?from=2000-01-01T00:00:00Z&to=2100-01-01T00:00:00Z')],
  ['meetings', MeetingDto, () => ofMeetings('')],
  ['minutes', MinutesDto, () => ofMeetings('/minutes')],
  ['transcripts', TranscriptSegmentDto, () => ofMeetings('/transcript')],
  ['tasks of meetings', MeetingTaskRow, () => ofMeetings('/tasks')],
  ['tasks', TaskDto, () => ask('/tasks')],
  ['a task', TaskDetailDto, () => each(ask('/tasks'), ({ id }) => `/tasks/${id}`)],
  ['task requests', TaskRequestDto, () => ask('/tasks/requests')],
  [
    'approvals',
    ApprovalInstanceDto,
    () =>
      each(ask('/intents/pending'), ({ objectType, objectId: id }) => objectType === 'approval' && `/approvals/${id}`),
  ],
  [
    'cards',
    BusinessCardDto,
    () =>
      each(
        ask('/intents/pending'),
        ({ objectType: type, objectId: id }) => type !== 'meeting_invitation' && `/intents/cards/${type}/${id}`,
      ),
  ],
  ['drafts', DraftDto, () => each(ofAssistant(), ({ draftId }) => Boolean(draftId) && `/intents/drafts/${draftId}`)],
  ['spaces', ProjectCard, () => ask('/projects?status=active')],
  ['a space', ProjectDetail, () => ofSpaces('')],
  ['members of a space', ProjectMemberDto, () => ofSpaces('/members')],
  ['tasks of a space', ProjectTaskRow, () => ofSpaces('/tasks?all=1').flatMap(({ items }) => items as Json[])],
  ['stages', ProjectStageDto, () => ofSpaces('/stages')],
  ['proposed plans', ProjectPlanDraftDto, () => ofSpaces('/plans')],
  ['questions', ProjectQuestionDto, () => ofSpaces('/questions')],
  [
    'runs',
    ExecutionCardDto.omit({ state: true }),
    () =>
      ask('/conversations')
        .flatMap(({ id }) => messagesIn(id))
        .flatMap(({ generation }) => (Object(generation).runId ? ask(`/runs/${Object(generation).runId}`) : [])),
  ],
  [
    'plans',
    PlanCardDto,
    () => ofAssistant().flatMap(({ plans }) => each((plans as Json[]) ?? [], ({ planId }) => `/plans/${planId}`)),
  ],
])('one odd detail takes away nothing else of %s', (_, record, answers) => {
  const samples = answers();
  expect(samples).not.toHaveLength(0);
  const faults = new Set<string>();
  for (const sample of samples) {
    const whole = record.parse(sample);
    for (const path of placesIn(sample)) {
      for (const odd of ODD) {
        const read = record.safeParse(withOdd(sample, path, odd)).data;
        const isFine = read && isDeepStrictEqual(withOdd(read, path, 0), withOdd(whole, path, 0));
        if (!isFine)
          faults.add(`${path.map((key) => (typeof key === 'number' ? 'n' : key)).join('.')}: ${JSON.stringify(odd)}`);
      }
    }
  }
  expect([...faults]).toEqual([]);
});
