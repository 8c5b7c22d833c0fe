import { renderAppHook } from '@/core/render-app.fixture';
import { useInvalidateSoon } from './invalidate-soon';
import { queryClient } from './query-client';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a burst of calls gives one refetch, however long it lasts, at the end of the first call’s window', () => {
  const invalidate = jest.spyOn(queryClient, 'invalidateQueries').mockResolvedValue();
  const { result, unmount } = renderAppHook(() => useInvalidateSoon(['list'], 800));
  const callEvery300ms = (times: number) => {
    for (let call = 0; call < times; call++) {
      result.current();
      jest.advanceTimersByTime(300);
    }
  };
  callEvery300ms(3);
  expect(invalidate).toHaveBeenCalledTimes(1);
  callEvery300ms(2);
  unmount();
  jest.advanceTimersByTime(800);
  expect(invalidate).toHaveBeenCalledTimes(1);
});
