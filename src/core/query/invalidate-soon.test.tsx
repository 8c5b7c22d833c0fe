import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook } from '@testing-library/react-native';
import { useInvalidateSoon } from './invalidate-soon';
import { queryClient } from './query-client';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a burst of calls gives one refetch, however long it lasts, at the end of the first call’s window', () => {
  const invalidate = jest.spyOn(queryClient, 'invalidateQueries').mockResolvedValue();
  const { result, unmount } = renderHook(() => useInvalidateSoon(['list'], 800), {
    wrapper: ({ children }) => <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>,
  });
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
