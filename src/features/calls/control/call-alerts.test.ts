import type { CallDto } from '@/contracts/calls';
import { dismissNotification, shownNotifications } from '@/platform/notifications';
import { sweepCallAlerts } from './call-alerts';

jest.mock('@/platform/notifications');

test('notifications go with the calls that need nobody any more; one of a missed call stays', async () => {
  const about = (callId: string) => ({ kind: 'call', href: `/chat?c=1&call=${callId}` });
  const shown = [about('answered'), about('missed'), about('answered'), { kind: 'message', href: '/chat?c=1' }];
  jest
    .mocked(shownNotifications)
    .mockResolvedValue(shown.map((data, id) => ({ id: String(id), date: 0, title: '', body: '', sources: [data] })));
  jest.mocked(dismissNotification).mockResolvedValue();
  const asked: string[] = [];
  const status = { answered: 'ongoing', missed: 'missed' } as Record<string, CallDto['status']>;
  await sweepCallAlerts((id) => {
    asked.push(id);
    return { mode: 'direct', status: status[id]!, participants: [] };
  }, 'me');
  expect(asked).toEqual(['answered', 'missed']);
  expect(jest.mocked(dismissNotification).mock.calls.flat()).toEqual(['0', '2']);
});
