import type { ConversationDto } from '@/contracts/conversations';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient as client } from '@/core/query/query-client';
import { alertStore } from '@/platform/alert.web';
import { useToast } from '@/ui';
import { conversation } from '../conversation.fixture';
import { allConversationsKey, conversationsKey, deleteConversation } from '../conversations.data';
import { rowActions } from './list-rules';
import { renameRow, runRowAction } from './row-actions.data';

const listed = (key: readonly string[]) => client.getQueryData<ConversationDto[]>(key) ?? [];

const remove = (one: ConversationDto) => {
  const action = rowActions(one).find(({ key }) => key === 'delete');
  runRowAction(client, action!, one);
};

/** Answers the question on the screen. */
const confirm = () => alertStore.current()?.buttons.at(-1)?.onPress?.();

afterAll(() => client.clear());

test('a deleted work conversation does not come back among the earlier ones', async () => {
  const calls = fakeSite({ 'DELETE /conversations/a': { status: 204 } });
  const list = [conversation({ id: 'a', title: '竞品报告' }), conversation({ id: 'b' })];
  client.setQueryData(conversationsKey, list);
  client.setQueryData(allConversationsKey, list);
  remove(list[0]!);
  expect(alertStore.current()?.message).toContain('竞品报告');
  expect(calls).toEqual([]);
  confirm();
  alertStore.close();
  while (!useToast.getState().message) await Promise.resolve();
  expect(useToast.getState().message).toBe('已删除');
  expect([conversationsKey, allConversationsKey].map((key) => listed(key).length)).toEqual([1, 1]);
});

test('a new name also reaches the list of earlier work', async () => {
  fakeSite({ 'PATCH /conversations/old': { status: 204 } });
  client.setQueryData(conversationsKey, []);
  client.setQueryData(allConversationsKey, [conversation({ id: 'old', title: '旧名' })]);
  expect(await renameRow(client, 'old', '新名')).toBe(true);
  expect(client.getQueryState(allConversationsKey)?.isInvalidated).toBe(true);
});

test('a refused delete tells its reason and asks nothing', () => {
  remove(conversation({ active: true }));
  expect(useToast.getState().message).toBe('进行中的工作对话需先停止');
  expect(alertStore.current()).toBeNull();
});

test('what the site deleted without an answer is gone at the second try', async () => {
  client.setQueryData(conversationsKey, [conversation({ id: 'a' }), conversation({ id: 'b' })]);
  fakeSite({ 'DELETE /conversations/a': 'offline' });
  await expect(deleteConversation(client, conversation({ id: 'a' }))).rejects.toThrow();
  expect(client.getQueryState(conversationsKey)?.isInvalidated).toBe(true);
  fakeSite({ 'DELETE /conversations/a': { status: 404 }, 'GET /conversations?all=1': { body: [] } });
  await deleteConversation(client, conversation({ id: 'a' }));
  expect(listed(conversationsKey).map(({ id }) => id)).toEqual(['b']);
});
