import { meeting, participant } from '@/contracts/meetings.fixture';
import { type Call, fakeSite } from '@/core/http/fake-site.fixture';
import { meetingApi } from './meeting-api';

jest.mock('./meeting-keys', () => ({ newMeetingActionId: () => 'a' }));

const held = meeting({ id: '../groups/g1' });
const invited = meeting({ id: 'm', myInvitation: participant('me', { revision: 7 }) });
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
    () => meetingApi.respond(invited, participant('me', { invitationId: '..', revision: 7 }), 'accept', '改天'),
    '',
    {},
  ],
  [
    'an objection',
    () => meetingApi.respond(invited, invited.myInvitation!, 'feedback', '改天'),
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
  const calls: Call[] = fakeSite({ [route]: {}, 'GET /meetings/m': { body: invited } });
  await write().catch(() => {});
  const written = calls.filter((call) => !call.route.startsWith('GET'));
  expect(written.map((call) => [call.route, call.body])).toEqual(route ? [[route, body]] : []);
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

test('whoever answers an invitation that the host has taken back stays out', async () => {
  const asked = (status: string, revision: number) => {
    const me = participant('me', { status, revision });
    return meeting({ id: 'm', participants: [me], myInvitation: me });
  };
  const seen = asked('pending', 1);
  const calls: Call[] = fakeSite({ 'GET /meetings/m': { body: asked('removed', 2) } });
  const answer = meetingApi.respond(seen, seen.myInvitation!, 'accept');
  await expect(answer).rejects.toMatchObject({ code: 'REVISION_CONFLICT' });
  expect(calls.map(({ route }) => route)).toEqual(['GET /meetings/m']);
});
