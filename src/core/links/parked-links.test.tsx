import { act, renderHook } from '@testing-library/react-native';
import { router } from 'expo-router';
import { useOpenWindow } from '@/ui';
import { openNotificationHref, useParkedLinks } from './parked-links';
import { setPendingTarget } from './pending-target';
import { setRouteContext } from './route-context';

jest.mock('expo-router', () => ({
  router: { push: jest.fn(), navigate: jest.fn(), dismissTo: jest.fn(), canDismiss: () => true, setParams: jest.fn() },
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

test.each([
  ['/work?reminders=1', '/reminders', '/chats'],
  ['/meetings?focus=7', '/meetings/7', '/meetings/8'],
  ['/work/tasks?focus=7', '/tasks/7', '/tasks/requests/7'],
  ['/work/tasks?focus=7', '/objects/task/7', '/objects/task/8'],
  ['/work/tasks?tab=requests&focus=7', '/objects/task_request/7', '/tasks/7'],
  ['/work/schedule?focus=7', '/schedules/7', '/schedule'],
  ['/approvals?focus=7', '/objects/approval/7', '/objects/task/7'],
  ['/chat?c=7&m=1', '/chat/7', '/chat/7/settings'],
  ['/projects/7?focus=1', '/project/7', '/project/7/plan'],
  ['/projects/7?tab=plan', '/project/7/plan', '/project/8'],
])('the notification of %s opens nothing above %s, but does above %s', async (href, here, elsewhere) => {
  const push = jest.mocked(router.push);
  const opened = [];
  for (const path of [here, elsewhere]) {
    push.mockClear();
    setRouteContext({ path, conversationId: null, projectId: null });
    await openNotificationHref(href);
    opened.push(push.mock.calls.length > 0);
  }
  expect(opened).toEqual([false, true]);
});
