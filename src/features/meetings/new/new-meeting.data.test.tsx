import { act } from '@testing-library/react-native';
import { meeting } from '@/contracts/meetings.fixture';
import { scheduleItem } from '@/contracts/schedules.fixture';
import { fakeSite, type Route, routesOf } from '@/core/http/fake-site.fixture';
import { renderAppHook } from '@/core/render-app.fixture';
import { EMPTY_RECURRENCE } from '@/features/work/repetition/recurrence';
import { useCreateMeeting } from './new-meeting.data';
import type { NewMeetingValues } from './new-meeting-rules';

const values: NewMeetingValues = {
  title: '周会',
  agenda: '',
  times: { start: new Date('2026-06-03T02:00:00Z'), end: new Date('2026-06-03T03:00:00Z') },
  mode: 'offline',
  provider: 'link',
  meetingUrl: '',
  location: '三楼',
  participantIds: [],
  recurrence: EMPTY_RECURRENCE,
};

/** A site that makes the first meeting it is asked for, and whose answer to that is lost with the line. */
function siteThatMade(then: Route) {
  const copy = scheduleItem({
    title: '周会',
    startAt: values.times.start.toISOString(),
    sourceMeetingId: 'm1',
    createdAt: new Date().toISOString(),
  });
  let asked = 0;
  const make: Route = () => (asked++ < 2 ? 'offline' : (then as 'offline'));
  return fakeSite({
    'POST /meetings': make,
    'GET /schedules?from=2026-06-03T02%3A00%3A00.000Z&to=2026-06-03T03%3A00%3A00.000Z': { body: [copy] },
    'GET /meetings/m1': { body: meeting({ id: 'm1' }) },
    'PATCH /meetings/m1': {},
    'POST /meetings/m1/actions': {},
  });
}

const made = { body: { id: 'm2' } };
const madeBefore = { status: 409, body: { code: 'DUPLICATE_ACTION', message: '' } };

test.each<[string, Partial<NewMeetingValues>, string[], string, Route?]>([
  ['the same goes out under its first name', {}, ['POST /meetings'], 'm2'],
  ['a site that only says that it did this already has it looked up', {}, ['POST /meetings'], 'm1', madeBefore],
  ['what was changed reaches the meeting that was made', { location: '顶楼' }, ['PATCH /meetings/m1'], 'm1'],
  [
    'one of another kind takes its place',
    { mode: 'online', provider: 'velmora' },
    ['POST /meetings/m1/actions', 'POST /meetings'],
    'm2',
  ],
])('after a lost answer, %s', async (_, change, writes, opened, then = made) => {
  const calls = siteThatMade(then);
  const lost = { current: null };
  const { result } = renderAppHook(() => useCreateMeeting(lost));
  expect(await act(() => result.current(values))).toBeNull();
  expect(await act(() => result.current({ ...values, ...change }))).toEqual({ kind: 'meeting', id: opened });
  expect(routesOf(calls.slice(2)).filter((route) => !route.startsWith('GET'))).toEqual(writes);
  const names = calls.filter(({ route }) => route === 'POST /meetings').map(({ body }) => Object(body).actionId);
  if (!Object.keys(change).length) expect(new Set(names).size).toBe(1);
});
