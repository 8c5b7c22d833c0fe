import { act } from '@testing-library/react-native';
import { renderAppHook } from '@/core/render-app.fixture';
import { dayKey } from '@/features/work/days/calendar';
import { useSelectedDay } from './today.data';

let mockIsInFront = true;
jest.mock('@/core/links/in-front', () => ({ useInFront: () => mockIsInFront }));

const DAY_MS = 86_400_000;
const FRIDAY = new Date(2027, 0, 8, 12);

beforeEach(() => jest.useFakeTimers({ now: FRIDAY }));
afterEach(() => jest.useRealTimers());

test.each([
  ['on the same day, one finds it again', 10, 0, false, '2027-01-10'],
  ['on Monday, a day that is over gives way to today', 9, 3, false, '2027-01-11'],
  ['on Monday, a day still to come does so, too', 13, 3, false, '2027-01-11'],
  ['over midnight, it stays under the eyes', 10, 1, true, '2027-01-10'],
  ['once it has come, the days go on', 9, 2, true, '2027-01-10'],
])('who chooses another day than Friday: %s', (_, chosen, days, isLooking, shown) => {
  const { result, rerender } = renderAppHook(useSelectedDay);
  act(() => result.current[1](new Date(2027, 0, chosen)));
  mockIsInFront = isLooking;
  rerender({});
  for (let count = 0; count < days; count++) act(() => jest.advanceTimersByTime(DAY_MS));
  mockIsInFront = true;
  rerender({});
  expect(dayKey(result.current[0])).toBe(shown);
});
