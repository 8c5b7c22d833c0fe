import { act, waitFor } from '@testing-library/react-native';
import { fakeSite, type Route } from '@/core/http/fake-site.fixture';
import { renderAppHook } from '@/core/render-app.fixture';
import { draftOf } from '../draft.fixture';
import { useDraftEdit } from './draft-edit.data';

const view = (revision: string, title: string) => ({
  kind: 'task',
  operation: 'create',
  revision,
  values: { title, plannedEndAt: '2025-06-04T18:00' },
});

/** A draft in the form, with a title that somebody typed; `save` answers when it is saved. */
async function edit(save: Route) {
  const calls = fakeSite({
    'GET /intents/drafts/d1': { body: draftOf() },
    'GET /intents/drafts/d1/edit': { body: view('r1', '写周报') },
    'PUT /intents/drafts/d1/edit': save,
  });
  const onClose = jest.fn();
  const { result } = renderAppHook(() => useDraftEdit('d1', true, onClose));
  await waitFor(() => expect(result.current.edit?.form.title).toBe('写周报'));
  act(() => result.current.patch({ title: '写月报' }));
  const saved = () => calls.filter(({ route }) => route.startsWith('PUT')).map(({ body }) => body);
  return { result, onClose, saved };
}

test('a lost line leaves all that was typed, and the next try sends it', async () => {
  let answer: Awaited<ReturnType<Extract<Route, (...args: never) => unknown>>> = 'offline';
  const { result, onClose, saved } = await edit(() => answer);
  await act(() => result.current.save());
  expect(result.current).toMatchObject({
    message: '网络连接失败，请检查网络后重试',
    edit: { form: { title: '写月报' } },
  });
  expect(onClose).not.toHaveBeenCalled();

  answer = { body: { card: draftOf({ title: '写月报' }) } };
  await act(() => result.current.save());
  expect(onClose).toHaveBeenCalled();
  expect(saved()).toMatchObject([{ revision: 'r1', values: { title: '写月报' } }, { revision: 'r1' }]);
});

test('a draft that has changed meanwhile shows as it is now, and is saved on that', async () => {
  const latest = view('r2', '写季报');
  const refusal = { status: 409, body: { code: 'REVISION_CONFLICT', message: '已更新', details: { latest } } };
  const { result, saved } = await edit(refusal);
  await act(() => result.current.save());
  expect(result.current).toMatchObject({ message: '已更新', edit: { form: { title: '写季报' } } });
  await act(() => result.current.save());
  expect(saved()[1]).toMatchObject({ revision: 'r2', values: { title: '写季报' } });
});

test('a draft that was decided on elsewhere can’t be changed any more', async () => {
  const { result, onClose } = await edit({ status: 409, body: { code: 'TERMINAL_STATE', message: '已确认' } });
  await act(() => result.current.save());
  expect(onClose).toHaveBeenCalledTimes(1);
});
