import { act } from '@testing-library/react-native';
import type { ProjectMemberDto } from '@/contracts/spaces';
import { fakeSite, type Route } from '@/core/http/fake-site.fixture';
import { renderAppHook } from '@/core/render-app.fixture';
import type { AlertButton } from '@/platform/alert';
import { useToast } from '@/ui/toast';
import { useMemberWrites } from './member-writes.data';

jest.mock('@/core/links/close-screen');
jest.mock('expo-router', () => ({}));
jest.mock('@/platform/alert', () => ({
  showAlert: (_title: string, _message: string, buttons: AlertButton[]) => buttons.at(-1)!.onPress!(),
}));

const wei = { employeeId: 'wei', name: '魏然', role: 'member' } as ProjectMemberDto;

test.each<[string, Route, string]>([
  ['the member has gone already', { body: [] }, '已移除成员'],
  [
    'one doesn’t belong to the space oneself any more',
    { status: 404, body: { code: 'NOT_FOUND', message: '空间不存在' } },
    '空间不存在',
  ],
])('what can’t be found when a member is removed: %s', async (_, members, told) => {
  const missing = { status: 404, body: { code: 'NOT_FOUND', message: '空间不存在' } };
  fakeSite({ 'DELETE /projects/a/members/wei': missing, 'GET /projects/a/members': members });
  const { result } = renderAppHook(() => useMemberWrites('a'));
  await act(() => result.current.remove(wei));
  expect(useToast.getState().message).toBe(told);
});
