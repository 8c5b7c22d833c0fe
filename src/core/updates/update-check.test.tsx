import { act, renderHook, waitFor } from '@testing-library/react-native';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { type AppActivity, onAppActivity } from '@/platform/app-state';
import { dismissUpdate, UPDATE_CHECK_INTERVAL_MS, useUpdateCheck, useUpdateOffer } from './update-check';

jest.mock('@/platform/app-state');

const policyOf = (version: string) => ({ body: { latest: { android: version } } });
let latest: ReturnType<typeof policyOf> | { status: number };
let calls: ReturnType<typeof fakeSite>;
let comeBack: () => Promise<void>;

beforeEach(() => {
  queryClient.clear();
  calls = fakeSite({ 'GET /mobile/release-policy': () => latest });
  jest.mocked(onAppActivity).mockImplementation((listener: (activity: AppActivity) => void) => {
    comeBack = () => act(async () => listener('active'));
    return () => {};
  });
});

const renderCheck = () =>
  renderHook(
    ({ enabled }: { enabled: boolean }) => {
      useUpdateCheck(enabled);
      return useUpdateOffer()?.version ?? null;
    },
    { initialProps: { enabled: true } },
  );

test('asks every six hours at most, but again after a failure, and offers only what was not put off', async () => {
  latest = { status: 400 };
  const { result } = renderCheck();
  await waitFor(() => expect(calls).toHaveLength(1));
  expect(result.current).toBeNull();

  latest = policyOf('7.0.0');
  await comeBack();
  await waitFor(() => expect(result.current).toBe('7.0.0'));
  await comeBack();
  expect(routesOf(calls)).toHaveLength(2);

  act(dismissUpdate);
  expect(result.current).toBeNull();
  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + UPDATE_CHECK_INTERVAL_MS);
  await comeBack();
  expect([calls.length, result.current]).toEqual([3, null]);
  clock.mockReturnValue(Date.now() + UPDATE_CHECK_INTERVAL_MS);
  latest = policyOf('7.0.1');
  await comeBack();
  await waitFor(() => expect(result.current).toBe('7.0.1'));
  clock.mockRestore();
});

test('an answer that comes after the sign-out offers nothing', async () => {
  latest = policyOf('8.0.0');
  const { result, rerender } = renderCheck();
  rerender({ enabled: false });
  await act(async () => {});
  expect([calls.length, result.current]).toEqual([1, null]);
});
