import { act, waitFor } from '@testing-library/react-native';
import type { SiteDescriptor } from '@/contracts/site';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderAppHook } from '@/core/render-app.fixture';
import { type AppActivity, onAppActivity } from '@/platform/app-state';
import { clearSuspendedNotice, noteSuspended, useSuspended } from './descriptor';

jest.mock('@/platform/app-state');

test('a site is closed while an answer or its own description says so', async () => {
  let change = (_: AppActivity) => {};
  jest.mocked(onAppActivity).mockImplementation((listener) => {
    change = listener;
    return () => {};
  });
  const descriptor: SiteDescriptor = {
    v: 1,
    deploymentKey: 'hk',
    kind: 'cloud',
    region: 'hk',
    displayName: '香港',
    webUrl: 'https://hk.example',
    apiUrl: 'https://hk.example',
    status: 'active',
    statusMessage: null,
    features: { rtc: true },
  };
  const calls = fakeSite({ 'GET /site': () => ({ body: descriptor }) });
  const { result } = renderAppHook(() => useSuspended(true));
  await waitFor(() => expect(calls).toHaveLength(1));

  act(() => noteSuspended('已停用'));
  expect(result.current).toBe(true);
  act(clearSuspendedNotice);
  expect(result.current).toBe(false);

  descriptor.status = 'suspended';
  await act(async () => change('active'));
  expect(calls).toHaveLength(1);
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 60_001);
  await act(async () => change('active'));
  await waitFor(() => expect(result.current).toBe(true));
});
