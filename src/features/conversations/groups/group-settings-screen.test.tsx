import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { Alert } from 'react-native';
import type { GroupDetail } from '@/contracts/groups';
import { fakeSite, type Route, routesOf } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { renderApp } from '@/core/render-app.fixture';
import { sessionKey } from '@/core/session/session';
import { PERSON_AVATARS_KEY } from '@/features/people/avatars.data';
import { membersKey } from '@/features/people/members.data';
import { PERSON_STATUS_KEY } from '@/features/people/person-status.data';
import { presenceKey } from '@/features/people/presence.data';
import { toast, useToast } from '@/ui';
import { conversationsKey } from '../conversations.data';
import { GroupSettingsScreen } from './group-settings-screen';
import { groupKey } from './groups.data';

const mockClose = jest.fn();
jest.mock('@/core/links/close-screen', () => ({
  useCloseScreen: (ended?: { id: string }) => () => mockClose(ended?.id),
}));
jest.mock('expo-router', () => ({
  Stack: { Screen: () => null },
  useIsFocused: () => true,
  useNavigation: () => ({}),
}));

const member = (employeeId: string, name: string, role: 'owner' | 'member' = 'member') => ({
  employeeId,
  name,
  role,
  departmentName: null,
  joinedAt: '2026-03-09T08:00:00Z',
});

const group: GroupDetail = {
  id: 'g',
  name: '周会',
  ownerId: 'lin',
  members: [member('chen', '陈志远'), member('shen', '沈曼'), member('lin', '林晓雯', 'owner')],
  dissolvedAt: null,
  isOwner: true,
};

function show(fields: Partial<GroupDetail> = {}) {
  queryClient.setQueryData(groupKey('g'), { ...group, ...fields });
  renderApp(<GroupSettingsScreen groupId="g" />);
}

beforeEach(() => {
  queryClient.setQueryData(sessionKey, { employeeId: 'lin' });
  queryClient.setQueryData(PERSON_AVATARS_KEY, { items: [] });
  queryClient.setQueryData(PERSON_STATUS_KEY, { items: [{ id: 'shen', status: 'departed' }] });
  queryClient.setQueryData(presenceKey('chen,lin,shen'), { online: [] });
  queryClient.setQueryData(conversationsKey, []);
});

const CONTROLS = ['移出 陈志远', '移出 林晓雯', '添加成员', '群聊名称', '置顶本群', '退出群聊', '解散群聊'];

test.each<[string, Partial<GroupDetail>, string[]]>([
  ['the owner', {}, ['移出 陈志远', '添加成员', '群聊名称', '置顶本群', '退出群聊', '解散群聊']],
  ['a member', { isOwner: false }, ['添加成员', '置顶本群', '退出群聊']],
  ['the owner of a dissolved group', { dissolvedAt: '2026-03-09T08:00:00Z' }, ['置顶本群']],
])('%s gets the right controls', (_, fields, controls) => {
  show(fields);
  expect(CONTROLS.filter((label) => screen.queryByLabelText(label))).toEqual(controls);
});

test('each member is told apart by role and state, oneself as there', () => {
  show();
  const labels = ['林晓雯, 群主, 在线', '陈志远, 离线', '沈曼, 已离职'];
  expect(labels.filter((label) => !screen.queryByLabelText(label))).toEqual([]);
});

test('hundreds of members leave the rest in reach, and only those in view are drawn', () => {
  const ids = Array.from({ length: 500 }, (_, index) => String(1000 + index));
  queryClient.setQueryData(presenceKey(ids.join(',')), { online: [] });
  show({ members: ids.map((id) => member(id, `成员${id}`)) });
  expect(screen.getByLabelText('添加成员')).toBeTruthy();
  const drawn = () => screen.getAllByLabelText(/的助理$/).length;
  const few = drawn();
  fireEvent.press(screen.getByText('查看全部'));
  expect(drawn()).toBeGreaterThan(few);
  expect(drawn()).toBeLessThan(100);
});

test('a refused name gives way to the old one, and a blank one is never sent', async () => {
  const calls = fakeSite({
    'GET /groups/g': { body: group },
    'PATCH /groups/g': { status: 400, body: { code: 'VALIDATION_FAILED', message: '群名称为 2–10 个字' } },
  });
  show();
  const field = screen.getByLabelText('群聊名称');
  for (const name of ['  ', ' 周会 ', '会']) {
    fireEvent.changeText(field, name);
    fireEvent(field, 'endEditing');
    await waitFor(() => expect(field.props.value).toBe('周会'));
  }
  expect(calls.flatMap(({ body }) => body ?? [])).toEqual([{ name: '会' }]);
  expect(useToast.getState().message).toBe('群名称为 2–10 个字');
});

test('a name that the site never got stays in the field', async () => {
  fakeSite({ 'GET /groups/g': { body: group }, 'PATCH /groups/g': { status: 503 } });
  show();
  toast('');
  const field = screen.getByLabelText('群聊名称');
  fireEvent.changeText(field, '周末');
  fireEvent(field, 'endEditing');
  await waitFor(() => expect(useToast.getState().message).toBeTruthy());
  await act(async () => {});
  expect(field.props.value).toBe('周末');
});

test('a name that is being typed stays when another device gives the group one', async () => {
  show();
  const field = screen.getByLabelText('群聊名称');
  fireEvent.changeText(field, '周末');
  act(() => void queryClient.setQueryData(groupKey('g'), { ...group, name: '例会' }));
  expect(await screen.findByText('群成员')).toBeTruthy();
  expect(field.props.value).toBe('周末');
});

test('a member is removed only after a yes', async () => {
  const calls = fakeSite({ 'DELETE /groups/g/members/chen': { status: 204 }, 'GET /groups/g': { body: group } });
  const alert = jest.spyOn(Alert, 'alert').mockImplementation();
  show();
  fireEvent.press(screen.getByLabelText('移出 陈志远'));
  expect(calls).toEqual([]);
  alert.mock.calls[0]?.[2]?.find(({ style }) => style === 'destructive')?.onPress?.();
  await waitFor(() => expect(useToast.getState().message).toBe('已移出群聊'));
  expect(routesOf(calls)[0]).toBe('DELETE /groups/g/members/chen');
});

test.each<[string, Route]>([
  ['the answer to their leaving was lost', 'offline'],
  ['they had been sent away', { status: 404 }],
])('whoever is no longer in the group comes back to the list, when %s', async (_, left) => {
  fakeSite({ 'POST /groups/g/leave': left, 'GET /groups/g': { status: 404 } });
  const alert = jest.spyOn(Alert, 'alert').mockImplementation();
  show({ isOwner: false });
  fireEvent.press(screen.getByLabelText('退出群聊'));
  alert.mock.lastCall?.[2]?.at(-1)?.onPress?.();
  await waitFor(() => expect(mockClose).toHaveBeenCalledWith('g'));
  expect(useToast.getState().message).toBe('已退出群聊');
  mockClose.mockClear();
});

test.each([
  ['the last member', true, ['lin'], '你是最后一名成员，退出后该群聊及其全部消息将被删除。'],
  ['its owner', true, ['lin', 'chen'], '你是群主，退出后群主将自动转让给最新加入的成员。'],
  ['anybody else', false, ['lin', 'chen'], '退出后将不再接收该群消息。'],
])('before %s leaves, they read what becomes of the group', (_, isOwner, ids, warning) => {
  const alert = jest.spyOn(Alert, 'alert').mockImplementation();
  show({ isOwner, members: ids.map((id) => member(id, id)) });
  fireEvent.press(screen.getByLabelText('退出群聊'));
  expect(alert.mock.lastCall?.[1]).toBe(warning);
});

test('whom somebody else has added meanwhile is chosen no more, and nobody is asked about them', async () => {
  const wei = member('wei', '韦嘉敏');
  const { members } = group;
  queryClient.setQueryData(membersKey, [{ id: 'wei', name: wei.name, status: 'active' }]);
  queryClient.setQueryData(presenceKey('chen,lin,shen,wei'), { online: [] });
  show();
  fireEvent.press(screen.getByLabelText('添加成员'));
  fireEvent.press(screen.getByLabelText('韦嘉敏'));
  expect(screen.getByText('确定（1）')).toBeTruthy();
  await act(async () => void queryClient.setQueryData(groupKey('g'), { ...group, members: [...members, wei] }));
  expect(await screen.findByText('确定')).toBeTruthy();
  fireEvent.press(screen.getByText('取消'));
  await waitFor(() => expect(screen.queryByText('确定')).toBeNull());
});
