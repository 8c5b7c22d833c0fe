import { waitFor } from '@testing-library/react-native';
import { SERVER_EVENTS } from '@/contracts/realtime.fixture';
import { ApiError } from '@/core/http/client';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { hear, renderAppHook } from '@/core/render-app.fixture';
import {
  membersKey,
  naming,
  pickableMembers,
  useDirectoryMembers,
  useDirectoryWith,
  useFoundMembers,
  usePeopleNews,
} from './members.data';
import { usePersonStatus } from './person-status.data';

const colleague = (name: string) => ({ id: name, name, status: 'active', departmentName: null, positionName: null });

/** Shows whom somebody finds with what they type. */
async function search() {
  fakeSite({ 'GET /directory/members': { body: ['陈志远', '沈曼'].map(colleague) } });
  const shown = renderAppHook(
    (query: string) => useFoundMembers(pickableMembers(useDirectoryMembers().data, 'me'), query).map(({ id }) => id),
    '' as string,
  );
  await waitFor(() => expect(shown.result.current).toEqual(['陈志远', '沈曼']));
  fakeSite({ 'GET /directory/members': { body: ['陈志远', '赵新来'].map(colleague) } });
  return shown;
}

test('a colleague who came since the directory was read is found', async () => {
  const { result, rerender } = await search();
  rerender('新来');
  await waitFor(() => expect(result.current).toEqual(['赵新来']));
});

test('one who has left is no longer offered once the site has refused them', async () => {
  const { result } = await search();
  await naming(Promise.reject(new ApiError('CONFLICT', '该成员已离职或停用', 409))).catch(() => {});
  await waitFor(() => expect(result.current).toEqual(['陈志远', '赵新来']));
});

test.each<[string, string[] | null, string[]]>([
  ['has joined since', ['陈志远', '赵新来'], []],
  ['isn’t there any more', ['陈志远'], ['赵新来']],
  ['can’t be looked for', null, []],
])(
  'whoever turns up and isn’t in the directory is missing only once it was read for them: %s',
  async (_, now, missing) => {
    // Fresh enough for anybody who only shows the list.
    queryClient.setQueryData(membersKey, [colleague('陈志远')], { updatedAt: Date.now() - 1000 });
    const calls = fakeSite({ 'GET /directory/members': now ? { body: now.map(colleague) } : { status: 400 } });
    const { result } = renderAppHook(() => useDirectoryWith(['陈志远', '赵新来', null]));
    expect(result.current.missing).toEqual([]);
    await waitFor(() => expect(result.current.directory.isFetching).toBe(false));
    await waitFor(() => expect([result.current.missing, calls.length]).toEqual([missing, 1]));
  },
);

test('whoever writes again is back at once, wherever one is in the app', async () => {
  const items = [{ id: 'chen', status: 'disabled' }];
  fakeSite({ 'GET /employees/inactive': () => ({ body: { items } }) });
  const { result } = renderAppHook(() => {
    usePeopleNews();
    return usePersonStatus('chen');
  });
  await waitFor(() => expect(result.current).toBe('disabled'));
  items.pop();
  const written = SERVER_EVENTS['conversation.message.created'];
  await hear({ ...written, message: { ...written.message, senderId: 'chen' } });
  await waitFor(() => expect(result.current).toBeNull());
});
