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

test('an entry whose creation got no answer is named as before in the next try, unless it was changed', async () => {
  const calls = fakeSite({ 'POST /schedules': 'offline' });
  const { result } = renderAppHook(() => useSaveSchedule());
  const fields = fieldsOf(scheduleItem());
  for (const title of ['写周报', '写周报', '写月报'])
    await act(() => result.current.create({ ...fields, title }, EMPTY_RECURRENCE));
  expect(calls.map(({ body }) => (body as { actionId: string }).actionId)).toEqual(['id 1', 'id 1', 'id 2']);
});
