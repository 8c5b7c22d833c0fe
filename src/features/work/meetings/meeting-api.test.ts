import type { MinutesContent } from '@/contracts/meeting-records';
import { meeting, participant } from '@/contracts/meetings.fixture';
import { type Call, fakeSite } from '@/core/http/fake-site.fixture';
import { meetingApi } from './meeting-api';

jest.mock('./meeting-keys', () => ({ newMeetingActionId: () => 'a' }));

const held = meeting({ id: '../groups/g1' });
const PATH = '/meetings/..%2Fgroups%2Fg1';

test.each<[string, () => Promise<unknown>, string, object]>([
  [
    'a start',
    () => meetingApi.act(held, 'start', ''),
    `POST ${PATH}/actions`,
    { actionId: 'a', expectedRevision: 3, action: 'start' },
  ],
  [
    'a change',
    () => meetingApi.update(held, { agenda: '', title: undefined }),
    `PATCH ${PATH}`,
    { actionId: 'a', expectedRevision: 3, agenda: '' },
  ],
  [
    'an acceptance',
    () => meetingApi.respond('m', participant('me', { invitationId: '..', revision: 7 }), 'accept', '改天'),
    '',
    {},
  ],
  [
    'an objection',
    () => meetingApi.respond('m', participant('me', { revision: 7 }), 'feedback', '改天'),
    'POST /meetings/invitations/i-me/respond',
    { actionId: 'a', expectedRevision: 7, action: 'feedback', feedback: '改天' },
  ],
  [
    'a voice',
    () => meetingApi.confirmMultiVoice('m', 'a/b', true),
    'POST /meetings/m/attendees/a%2Fb/multi-voice',
    { confirmed: true },
  ],
])('%s is sent to its own address, whatever the ids say', async (_, write, route, body) => {
  const calls: Call[] = fakeSite({ [route]: {} });
  await write().catch(() => {});
  expect(calls.map((call) => [call.route, call.body])).toEqual(route ? [[route, body]] : []);
});

test('what the site has done counts, however little it tells of it', async () => {
  fakeSite({
    'POST /meetings/m/minutes/tasks/confirm': { body: null },
    'POST /meetings/m/transcript/fetch-provider': { status: 204 },
  });
  expect(await meetingApi.confirmTasks('m', [])).toBe(0);
  expect(await meetingApi.fetchProviderTranscript('m')).toBe('fetched');
});

test.each([
  ['start', 'in_progress', 'done'],
  ['complete', 'completed', 'done'],
  ['complete', 'in_progress', 'REVISION_CONFLICT'],
  ['cancel', 'cancelled', 'REVISION_CONFLICT'],
] as const)('what another device was faster with is done: %s, when it is %s', async (action, status, expected) => {
  fakeSite({
    'POST /meetings/m/actions': { status: 409, body: { code: 'REVISION_CONFLICT', message: '' } },
    'GET /meetings/m': { body: meeting({ id: 'm', status }) },
  });
  const outcome = await meetingApi.act(meeting({ id: 'm' }), action).then(
    () => 'done',
    (error) => error.code,
  );
  expect(outcome).toBe(expected);
});

test('minutes that were published before they could be saved were not saved', async () => {
  let isCut = true;
  const over = { status: 409, body: { code: 'TERMINAL_STATE', message: '' } };
  fakeSite({ 'POST /meetings/m/minutes': () => (isCut ? 'offline' : over) });
  const save = () => meetingApi.saveMinutes('m', { summary: '周五发布' } as MinutesContent);
  await expect(save()).rejects.toMatchObject({ code: 'NETWORK' });
  isCut = false;
  await expect(save()).rejects.toMatchObject({ code: 'TERMINAL_STATE' });
});
