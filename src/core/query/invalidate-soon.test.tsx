import { renderAppHook } from '@/core/render-app.fixture';
import { useInvalidateSoon } from './invalidate-soon';
import { queryClient } from './query-client';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('all screens that hear a burst have it fetched once a window, also when one of them closes meanwhile', () => {
  const invalidate = jest.spyOn(queryClient, 'invalidateQueries').mockResolvedValue();
  const [below, above] = [1, 2].map(() => renderAppHook(() => useInvalidateSoon(['list'], 800)));
  const callEvery300ms = (times: number) => {
    for (let call = 0; call < times; call++) {
      above!.result.current();
      below!.result.current();
      jest.advanceTimersByTime(300);
    }
  };
  callEvery300ms(3);
  expect(invalidate).toHaveBeenCalledTimes(1);
  callEvery300ms(2);
  above!.unmount();
  jest.advanceTimersByTime(800);
  expect(invalidate).toHaveBeenCalledTimes(2);
});
