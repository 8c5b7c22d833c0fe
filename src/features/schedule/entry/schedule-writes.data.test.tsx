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

test('an entry whose creation got no answer is named as before in the next try, whatever others are made meanwhile', async () => {
  const calls = fakeSite({ 'POST /schedules': 'offline' });
  const [one, other] = [{ current: null }, { current: null }].map((lost) => renderAppHook(() => useSaveSchedule(lost)));
  for (const form of [one, other, one])
    await act(() => form!.result.current.create(fieldsOf(scheduleItem()), EMPTY_RECURRENCE));
  const names = calls.map(({ body }) => (body as { actionId: string }).actionId);
  // Each press asks twice before it gives up.
  expect(names).toEqual(['id 1', 'id 1', 'id 2', 'id 2', 'id 1', 'id 1']);
});
