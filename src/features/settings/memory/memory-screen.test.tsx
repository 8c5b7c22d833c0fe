import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { renderRouter } from 'expo-router/testing-library';
import { dropAt } from '@/core/form/unsent';
import { type Call, fakeSite } from '@/core/http/fake-site.fixture';
import { AppProviders } from '@/core/render-app.fixture';
import { MemoryScreen } from './memory-screen';

const ITEMS = '/settings/memory/items';
const item = {
  id: '1',
  section: 'preference',
  content: '用中文回复',
  source: 'user',
  updatedAt: '2026-06-01T00:00:00Z',
};

function open(routes: (items: object[]) => Parameters<typeof fakeSite>[0]): Call[] {
  const items: object[] = [item];
  const calls = fakeSite({
    'GET /settings/memory': () => ({ body: { items, caps: { content: 200 } } }),
    ...routes(items),
  });
  renderRouter({ index: MemoryScreen }, { wrapper: AppProviders });
  return calls;
}

const sent = (calls: Call[], route: string) => calls.filter((call) => call.route === route).map(({ body }) => body);

afterEach(() => dropAt('memory/edited'));

test('words put to a memory that another device has deleted stay, and are put down anew', async () => {
  const calls = open((items) => ({
    [`PATCH ${ITEMS}/1`]: () => {
      items.length = 0;
      return { status: 404, body: { code: 'NOT_FOUND', message: '这条记忆已不存在' } };
    },
    [`POST ${ITEMS}`]: { status: 204 },
  }));
  fireEvent.press(await screen.findByLabelText('编辑'));
  fireEvent.changeText(screen.getByLabelText('编辑'), '用英文回复');
  fireEvent.press(screen.getByText('保存'));
  expect(await screen.findByText('工作背景 · 0')).toBeTruthy();
  await waitFor(() => expect(sent(calls, 'GET /settings/memory')).toHaveLength(4));
  await waitFor(() => expect(screen.getByRole('button', { name: '保存' })).toBeEnabled());
  fireEvent.press(screen.getByText('保存'));
  await waitFor(() => expect(sent(calls, `POST ${ITEMS}`)).toEqual([{ section: 'preference', content: '用英文回复' }]));
  await waitFor(() => expect(screen.queryByText('保存')).toBeNull());
});

test('what is written while an earlier draft is saved stays, and only what was changed is sent', async () => {
  let answer = () => {};
  const calls = open(() => ({
    [`PATCH ${ITEMS}/1`]: () =>
      new Promise((resolve) => {
        answer = () => resolve({ status: 204 });
      }),
  }));
  fireEvent.press(await screen.findByLabelText('编辑'));
  fireEvent.changeText(screen.getByLabelText('编辑'), '用英文回复');
  fireEvent.press(screen.getByText('保存'));
  await waitFor(() => expect(sent(calls, `PATCH ${ITEMS}/1`)).toEqual([{ content: '用英文回复' }]));
  fireEvent.changeText(screen.getByLabelText('编辑'), item.content);
  answer();
  await waitFor(() => expect(screen.getByRole('button', { name: '保存' })).toBeEnabled());
  fireEvent.press(screen.getByText('保存'));
  await waitFor(() => expect(sent(calls, `PATCH ${ITEMS}/1`)).toHaveLength(2));
  expect(sent(calls, `PATCH ${ITEMS}/1`)[1]).toEqual({ content: item.content });
});

test('a memory whose first try lost only its answer is added once', async () => {
  const calls = open((items) => ({
    [`POST ${ITEMS}`]: ({ body }) => {
      items.push({ ...item, ...(body as object), id: '2' });
      return 'offline';
    },
  }));
  const field = () => screen.getByPlaceholderText(/^添加一条记忆/);
  await screen.findByText('用中文回复');
  fireEvent.changeText(field(), '会议纪要用表格');
  fireEvent.press(screen.getByRole('button', { name: '添加' }));
  expect(await screen.findByText('会议纪要用表格')).toBeTruthy();
  await waitFor(() => expect(field().props.value).toBe(''));
  expect(sent(calls, `POST ${ITEMS}`)).toHaveLength(1);
});

test('what another device has made of a memory is seen before one’s own words take its place', async () => {
  let stored: object[] = [];
  const calls = open((items) => {
    stored = items;
    return { [`PATCH ${ITEMS}/1`]: { status: 204 } };
  });
  fireEvent.press(await screen.findByLabelText('编辑'));
  fireEvent.changeText(screen.getByLabelText('编辑'), '用英文回复');
  stored[0] = { ...item, content: '用粤语回复' };
  fireEvent.press(screen.getByText('保存'));
  expect(await screen.findByText('用粤语回复')).toBeTruthy();
  expect(sent(calls, `PATCH ${ITEMS}/1`)).toEqual([]);
  await waitFor(() => expect(screen.getByRole('button', { name: '保存' })).toBeEnabled());
  fireEvent.press(screen.getByText('保存'));
  await waitFor(() => expect(sent(calls, `PATCH ${ITEMS}/1`)).toEqual([{ content: '用英文回复' }]));
});

test('a switch takes its press while the other one is being saved', async () => {
  const answers: (() => void)[] = [];
  const calls = open(() => ({
    'PUT /settings/memory/prefs': () => new Promise((resolve) => answers.push(() => resolve({ status: 204 }))),
  }));
  await screen.findByText('用中文回复');
  for (const label of ['从对话中记忆', '在回复中参考记忆'])
    fireEvent(screen.getByLabelText(label), 'valueChange', false);
  for (const patch of [{ remember: false }, { use: false }]) {
    await waitFor(() => expect(sent(calls, 'PUT /settings/memory/prefs').at(-1)).toEqual(patch));
    answers.at(-1)!();
  }
});
