import { act, waitFor } from '@testing-library/react-native';
import { dropAt } from '@/core/form/unsent';
import { fakeSite, type Route } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { renderAppHook } from '@/core/render-app.fixture';
import { draftOf } from '../draft.fixture';
import { useDraftEdit } from './draft-edit.data';

afterEach(() => dropAt('the draft d1/0'));

const view = (revision: string, title: string, more: object = {}) => ({
  kind: 'task',
  operation: 'create',
  revision,
  values: { title, plannedEndAt: '2025-06-04T18:00', ...more },
});

/** A draft in the form, with a title that somebody typed; `save` answers when it is saved. */
async function edit(save: Route) {
  const routes: Record<string, Route> = {
    'GET /intents/drafts/d1': { body: draftOf() },
    'GET /intents/drafts/d1/edit': { body: view('r1', '写周报') },
    'PUT /intents/drafts/d1/edit': save,
  };
  const calls = fakeSite(routes);
  const onClose = jest.fn();
  const { result } = renderAppHook(() => useDraftEdit('d1', true, onClose));
  await waitFor(() => expect(result.current.form.title).toBe('写周报'));
  act(() => result.current.patch({ title: '写月报' }));
  const saved = () => calls.filter(({ route }) => route.startsWith('PUT')).map(({ body }) => body);
  return { result, onClose, saved, routes };
}

test('a lost line leaves all that was typed, and the next try sends it', async () => {
  let answer: Awaited<ReturnType<Extract<Route, (...args: never) => unknown>>> = 'offline';
  const { result, onClose, saved } = await edit(() => answer);
  await act(() => result.current.save());
  expect(result.current).toMatchObject({
    message: '网络连接失败，请检查网络后重试',
    form: { title: '写月报' },
  });
  expect(onClose).not.toHaveBeenCalled();

  answer = { body: { card: draftOf({ title: '写月报' }) } };
  await act(() => result.current.save());
  expect(onClose).toHaveBeenCalled();
  expect(saved().at(-1)).toMatchObject({ revision: 'r1', values: { title: '写月报' } });
});

test('what was saved without an answer is no change of somebody else’s', async () => {
  const latest = view('r2', '写月报');
  const answers: Route[] = ['offline', { status: 409, body: { code: 'REVISION_CONFLICT', details: { latest } } }];
  const { result, onClose } = await edit(() => answers.shift() as 'offline');
  act(() => result.current.patch({ title: '写月报 ' }));
  await act(() => result.current.save());
  expect(onClose).toHaveBeenCalled();
});

test.each(['写半年报', '写周报'])('a word that is corrected after such a save takes its place: %s', async (title) => {
  const latest = view('r2', '写月报');
  const stale = { status: 409, body: { code: 'REVISION_CONFLICT', details: { latest } } };
  // Each save asks twice before it gives up.
  const answers: Route[] = ['offline', 'offline', stale, { body: {} }];
  const { result, onClose, saved } = await edit(() => answers.shift() as 'offline');
  await act(() => result.current.save());
  act(() => result.current.patch({ title }));
  await act(() => result.current.save());
  expect(onClose).toHaveBeenCalled();
  expect(saved().at(-1)).toMatchObject({ revision: 'r2', values: { title } });
});

const refusal = (code: string, details?: object) => ({ status: 409, body: { code, message: '已更新', details } });

test('what was typed stays when the draft has changed meanwhile, and the rest follows it', async () => {
  const latest = view('r2', '写季报', { description: '附上数据' });
  const { result, saved } = await edit(refusal('REVISION_CONFLICT', { latest }));
  await act(() => result.current.save());
  expect(result.current).toMatchObject({ message: '已更新', form: { title: '写月报' } });
  await act(() => result.current.save());
  expect(saved()[1]).toMatchObject({ revision: 'r2', values: { title: '写月报', description: '附上数据' } });
});

test('an open form follows what another device makes of the draft, but for what was typed', async () => {
  const { result, routes } = await edit('offline');
  routes['GET /intents/drafts/d1/edit'] = { body: view('r2', '写季报', { description: '附上数据' }) };
  routes['GET /intents/drafts/d1'] = { body: draftOf({ title: '写季报' }) };
  await act(() => queryClient.invalidateQueries());
  await waitFor(() => expect(result.current.form).toMatchObject({ title: '写月报', description: '附上数据' }));
});

test('a new length keeps its start when the draft is moved elsewhere meanwhile', async () => {
  const { result, routes } = await edit('offline');
  act(() => result.current.patch({ times: { startAt: '2025-06-04T09:00', endAt: '2025-06-04T10:30' } }));
  const moved = { startAt: '2025-06-05T15:00', endAt: '2025-06-05T16:00', location: '三楼' };
  routes['GET /intents/drafts/d1/edit'] = { body: view('r2', '写周报', moved) };
  routes['GET /intents/drafts/d1'] = { body: draftOf({ title: '写季报' }) };
  await act(() => queryClient.invalidateQueries());
  await waitFor(() => expect(result.current.form.location).toBe('三楼'));
  expect(result.current.form.times).toEqual({ startAt: '2025-06-04T09:00', endAt: '2025-06-04T10:30' });
});

test('a form with words in it stays open when the draft is decided on elsewhere', async () => {
  const { result, onClose, routes } = await edit(refusal('TERMINAL_STATE'));
  routes['GET /intents/drafts/d1'] = { body: draftOf({ status: 'cancelled' }) };
  await act(() => result.current.save());
  await waitFor(() => expect(result.current.isOver).toBe(true));
  expect(result.current).toMatchObject({
    message: expect.stringContaining('复制'),
    form: { title: '写月报' },
  });
  expect(onClose).not.toHaveBeenCalled();
});

test('a form that nobody has written in closes with its draft', async () => {
  const { result, onClose } = await edit(refusal('TERMINAL_STATE'));
  act(() => result.current.patch({ title: '写周报' }));
  await act(() => result.current.save());
  expect(onClose).toHaveBeenCalledTimes(1);
});
