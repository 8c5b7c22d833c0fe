import { waitFor } from '@testing-library/react-native';
import { ApiError } from '@/core/http/client';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderAppHook } from '@/core/render-app.fixture';
import { naming, pickableMembers, useDirectoryMembers, useFoundMembers } from './members.data';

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
