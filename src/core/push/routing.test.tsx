import { act, renderHook } from '@testing-library/react-native';
import { useGlobalSearchParams, useSegments } from 'expo-router';
import { type AppActivity, onAppActivity } from '@/platform/app-state';
import * as system from '@/platform/notifications';
import { useBanner, useOpenWindow } from '@/ui';
import { useNotificationRouting } from './routing';

jest.mock('expo-router', () => ({ useSegments: jest.fn(), useGlobalSearchParams: jest.fn(), usePathname: () => '/' }));
jest.mock('@/platform/app-state');
jest.mock('@/platform/notifications', () => jest.createMockFromModule('@/platform/notifications.web'));
const phone = jest.mocked(system);

test('the notifications of a conversation go when it opens, and when the app comes back to it', async () => {
  let comeBack = (_: AppActivity): unknown => undefined;
  jest.mocked(onAppActivity).mockImplementation((listener) => {
    comeBack = listener;
    return () => {};
  });
  phone.onNotificationTap.mockReturnValue(() => {});
  phone.dismissNotification.mockResolvedValue();
  phone.shownNotifications.mockResolvedValue(
    ['7', '8'].map((id) => ({ id: `of ${id}`, date: 1, title: '', body: '', sources: [{ conversationId: id }] })),
  );
  const dismissed = () => phone.dismissNotification.mock.calls.flat();

  jest.mocked(useSegments).mockReturnValue(['(app)', 'chats'] as never);
  jest.mocked(useGlobalSearchParams).mockReturnValue({});
  const { rerender } = renderHook(() => useNotificationRouting());
  await act(async () => {});
  expect(dismissed()).toEqual([]);
  useBanner.setState({ shown: { id: 1, kind: 'message', title: '陈志远', conversationId: '7' } });

  jest.mocked(useSegments).mockReturnValue(['(app)', 'chat', '[id]'] as never);
  jest.mocked(useGlobalSearchParams).mockReturnValue({ id: '7' });
  rerender({});
  rerender({});
  await act(async () => {});
  expect(dismissed()).toEqual(['of 7']);
  expect(useBanner.getState().shown).toBeNull();
  await act(async () => comeBack('active'));
  expect(dismissed()).toEqual(['of 7', 'of 7']);
});

test('what a banner tells while a menu covers its conversation shows there once the menu has closed', () => {
  jest.mocked(useSegments).mockReturnValue(['(app)', 'chat', '[id]'] as never);
  jest.mocked(useGlobalSearchParams).mockReturnValue({ id: '7' });
  const { rerender } = renderHook(
    ({ isOpen }: { isOpen: boolean }) => {
      useNotificationRouting();
      useOpenWindow(isOpen, () => {});
    },
    { initialProps: { isOpen: true } },
  );
  act(() => useBanner.setState({ shown: { id: 1, kind: 'message', title: '陈志远', conversationId: '7' } }));
  expect(useBanner.getState().shown).not.toBeNull();
  rerender({ isOpen: false });
  expect(useBanner.getState().shown).toBeNull();
});
