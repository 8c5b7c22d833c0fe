import { act, renderHook } from '@testing-library/react-native';
import { router } from 'expo-router';
import { useOpenWindow } from '@/ui';
import { useParkedLinks } from './parked-links';
import { setPendingTarget } from './pending-target';

jest.mock('expo-router', () => ({
  router: { push: jest.fn(), navigate: jest.fn(), dismissTo: jest.fn(), canDismiss: () => true },
  usePathname: () => '/tasks/1',
  useSegments: () => ['(app)', 'tasks', '[id]'],
}));

test.each([
  ['another screen of the same kind is opened above the one on screen', '/tasks/2', 'push', 1],
  ['what is on screen already is not opened twice', '/tasks/1?x=1', 'navigate', 1],
  ['a tab lies below the others, and there is only one of it', '/schedule?view=tasks', 'dismissTo', 1],
  // Somebody may be writing there.
  ['a call shows above what is open, and closes nothing', '/calls/1', 'push', 0],
] as const)('%s', (_, route, way, closed) => {
  const onClose = jest.fn();
  renderHook(() => {
    useOpenWindow(true, onClose);
    useParkedLinks(true, 'lin');
  });
  act(() => setPendingTarget({ kind: 'route', route }));
  expect(jest.mocked(router[way]).mock.lastCall).toEqual([route]);
  expect(onClose).toHaveBeenCalledTimes(closed);
});
