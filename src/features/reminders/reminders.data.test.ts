import type { ReminderDto } from '@/contracts/reminders';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient as client } from '@/core/query/query-client';
import { markRemindersRead, remindersKey } from './reminders.data';

const reminder = (id: string, readAt: string | null = null): ReminderDto => ({
  id,
  kind: 'report_due',
  templateKey: 'report_due',
  params: {},
  objectType: 'report',
  objectId: null,
  readAt,
  createdAt: '2026-03-09T08:00:00Z',
});

const unread = () => client.getQueryData<ReminderDto[]>(remindersKey)?.flatMap(({ id, readAt }) => (readAt ? [] : id));

beforeEach(() => {
  client.clear();
  client.setQueryData(remindersKey, [reminder('a'), reminder('b'), reminder('c', 'long ago')]);
});

test('an answer asked for before does not bring the dots back, but is asked for again', async () => {
  let answer = (_: ReminderDto[]) => {};
  const running = client.fetchQuery({
    queryKey: remindersKey,
    staleTime: 0,
    queryFn: () =>
      new Promise<ReminderDto[]>((resolve) => {
        answer = resolve;
      }),
  });
  const calls = fakeSite({ 'POST /work/reminders/read': { status: 204 } });
  await markRemindersRead(client, ['a']);
  answer([reminder('a'), reminder('b')]);
  await running.catch(() => {});
  expect(unread()).toEqual(['b']);
  expect(calls[0]?.body).toEqual({ ids: ['a'] });
  expect(client.getQueryState(remindersKey)?.isInvalidated).toBe(true);
});

test('those named are marked at once, and unread again when the site refuses', async () => {
  fakeSite({
    'POST /work/reminders/read': ({ body }) => {
      expect([unread(), body]).toEqual([[], { ids: ['a', 'b'] }]);
      return { status: 400 };
    },
  });
  await expect(markRemindersRead(client, ['a', 'b'])).rejects.toThrow();
  expect(unread()).toEqual(['a', 'b']);
  expect(client.getQueryState(remindersKey)?.isInvalidated).toBe(true);
  expect.assertions(4);
});
