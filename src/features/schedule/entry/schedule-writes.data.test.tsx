import { act } from '@testing-library/react-native';
import { scheduleItem } from '@/contracts/schedules.fixture';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderAppHook } from '@/core/render-app.fixture';
import { EMPTY_RECURRENCE } from '@/features/work/repetition/recurrence';
import { fieldsOf } from './schedule-body';
import { useSaveSchedule } from './schedule-writes.data';

let mockIds = 0;
jest.mock('@/platform/id', () => ({ newId: () => `id ${++mockIds}` }));
jest.mock('expo-router', () => ({ useNavigation: () => ({ isFocused: () => false }) }));

test('an entry whose creation got no answer is named as before in the next try', async () => {
  const calls = fakeSite({ 'POST /schedules': 'offline' });
  const lost = { current: null };
  const { result } = renderAppHook(() => useSaveSchedule(lost));
  for (let press = 0; press < 2; press++)
    await act(() => result.current.create(fieldsOf(scheduleItem()), EMPTY_RECURRENCE));
  // Each press asks twice before it gives up.
  expect(calls.map(({ body }) => (body as { actionId: string }).actionId)).toEqual(Array(4).fill('id 1'));
});
