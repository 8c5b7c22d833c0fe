import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { ConfirmBatchInput } from '@/contracts/cards';
import type { ChatMessageDto } from '@/contracts/messages';
import { writerAt } from '@/core/form/unsent';
import { fakeSite, type Route } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { renderApp } from '@/core/render-app.fixture';
import { underWay } from '@/core/write/under-way';
import { messageOf } from '@/features/messages/message.fixture';
import { showAlert } from '@/platform/alert';
import { useToast } from '@/ui';
import { UNSEEN_MS } from '@/ui/seen';
import { correctionsOf } from '../cards.data';
import { markDraft } from '../decisions.data';
import { draftOf } from '../draft.fixture';
import { BatchDraftBar } from './batch-draft-bar';

jest.mock('@/platform/alert');

const cards = (ids: readonly string[]) =>
  ids.map((draftId, index) => messageOf(index + 1, { kind: 'card', senderType: 'assistant', content: { draftId } }));

const bar = (messages: ChatMessageDto[], hasMoreAfter = false) => (
  <BatchDraftBar conversation={{ id: 'c' }} messages={messages} hasMoreAfter={hasMoreAfter} />
);

/** The button, once somebody can have seen that it has come. */
async function seen(label: string) {
  const button = await screen.findByText(label);
  await act(() => new Promise((done) => setTimeout(done, UNSEEN_MS)));
  return button;
}

test('of more drafts than the site takes at once, those that got through are confirmed and the rest can be tried again', async () => {
  const ids = Array.from({ length: 22 }, (_, index) => `d${index + 1}`);
  const confirm: Route = ({ body }) => {
    const { draftIds } = body as ConfirmBatchInput;
    if (draftIds.includes('d22')) return 'offline';
    const results = draftIds.map((draftId) => ({ draftId, ok: true }));
    return { body: { confirmed: results.length, failed: 0, results } };
  };
  const drafts = ids.map((id): [string, Route] => [`GET /intents/drafts/${id}`, { body: draftOf({ id }) }]);
  fakeSite({ ...Object.fromEntries(drafts), 'POST /intents/confirm-batch': confirm });
  renderApp(bar(cards(ids)));
  fireEvent.press(await seen('全部确认（22）'));
  expect(await screen.findByText('全部确认（2）')).toBeTruthy();
  expect(useToast.getState().message).toMatch(/^已确认 20 张，2 张未能执行：./);
});

test('among old messages, the drafts that were shown last can still be decided on, and no others', async () => {
  const ids = ['new1', 'new2', 'new3', 'old1', 'old2'];
  fakeSite(Object.fromEntries(ids.map((id) => [`GET /intents/drafts/${id}`, { body: draftOf({ id }) }])));
  const { rerender } = renderApp(bar(cards(ids.slice(0, 3))));
  await screen.findByText('全部确认（3）');
  rerender(bar(cards(ids.slice(3)), true));
  await act(async () => {});
  expect(screen.getByText('全部确认（3）')).toBeTruthy();
});

test.each([
  ['were confirmed', 'confirmed'],
  ['are just being sent', 'confirming'],
])('drafts that %s although the answer was lost are no failure', async (_, next) => {
  const ids = ['a1', 'a2'];
  let status = 'draft';
  const confirm = () => {
    status = next;
    return 'offline' as const;
  };
  const drafts = ids.map((id): [string, Route] => [
    `GET /intents/drafts/${id}`,
    () => ({ body: draftOf({ id, status }) }),
  ]);
  fakeSite({ ...Object.fromEntries(drafts), 'POST /intents/confirm-batch': confirm });
  renderApp(bar(cards(ids)));
  fireEvent.press(await seen('全部确认（2）'));
  await waitFor(() => expect(useToast.getState()).toMatchObject({ message: '已确认 2 张卡片', tone: 'success' }));
});

test('a draft that is being decided on by itself holds up none of the others', async () => {
  const ids = ['b1', 'b2', 'b3'];
  const drafts = ids.map((id): [string, Route] => [`GET /intents/drafts/${id}`, { body: draftOf({ id }) }]);
  const calls = fakeSite(Object.fromEntries(drafts));
  renderApp(bar(cards(ids)));
  const button = await seen('全部确认（3）');
  let end = () => {};
  void underWay(['b2'], 'confirmed', () => new Promise<void>((done) => (end = done)));
  fireEvent.press(button);
  const sent = () => calls.find(({ route }) => route === 'POST /intents/confirm-batch');
  await waitFor(() => expect(sent()?.body).toMatchObject({ draftIds: ['b1', 'b3'] }));
  await act(async () => end());
});

test('a draft whose time has passed is left out, and given up with the others', async () => {
  const meeting = { objectType: 'meeting', fields: [{ label: '时间', value: '2026-03-02 09:00 - 10:00' }] };
  const calls = fakeSite({
    'GET /intents/drafts/f1': { body: draftOf({ id: 'f1', ...meeting }) },
    'GET /intents/drafts/f2': { body: draftOf({ id: 'f2' }) },
    'POST /intents/confirm-batch': { status: 409 },
  });
  const bodies = (path: string) =>
    calls.filter(({ route }) => route === `POST /intents/${path}`).map(({ body }) => body);
  renderApp(bar(cards(['f1', 'f2'])));
  fireEvent.press(await seen('全部确认（1）'));
  await waitFor(() => expect(bodies('confirm-batch')).toMatchObject([{ draftIds: ['f2'] }]));
  await waitFor(() => expect(screen.getByRole('button', { name: '全部放弃' })).toBeEnabled());
  fireEvent.press(await seen('全部放弃'));
  await waitFor(() => expect(bodies('cancel')).toMatchObject([{ draftId: 'f1' }]));
});

test('drafts are confirmed without what somebody has corrected and not saved only when they mean it', async () => {
  const ids = ['e1', 'e2'];
  const drafts = ids.map((id): [string, Route] => [`GET /intents/drafts/${id}`, { body: draftOf({ id }) }]);
  const calls = fakeSite({ ...Object.fromEntries(drafts), 'POST /intents/confirm-batch': { status: 409 } });
  const isSent = () => calls.some(({ route }) => route === 'POST /intents/confirm-batch');
  writerAt(correctionsOf('e2'))(() => ({ value: {}, words: ['改到周五'], at: 0 }));
  renderApp(bar(cards(ids)));
  for (const button of [0, 1]) {
    jest.mocked(showAlert).mockImplementation((_title, _message, buttons) => buttons?.[button]?.onPress?.());
    fireEvent.press(await seen('全部确认（2）'));
    await waitFor(() => expect(isSent()).toBe(button === 1));
  }
});

test.each([
  ['it is decided on', ['f1', 'f2'], () => markDraft(queryClient, 'f2', 'confirmed')],
  ['the talk goes on', ['g1', 'g2'], (goOn: () => void) => goOn()],
])('the last of several drafts stays where it is until %s', async (_, ids, end) => {
  fakeSite(Object.fromEntries(ids.map((id) => [`GET /intents/drafts/${id}`, { body: draftOf({ id }) }])));
  const { toJSON, rerender } = renderApp(bar(cards(ids)));
  const layout = { height: 44 };
  fireEvent(await screen.findByText('全部确认（2）'), 'layout', { nativeEvent: { layout } });
  act(() => void markDraft(queryClient, ids[0]!, 'confirmed'));
  await waitFor(() => expect(toJSON()).toMatchObject({ props: { style: layout }, children: null }));
  act(() => void end(() => rerender(bar([...cards(ids), messageOf(3)]))));
  await waitFor(() => expect(toJSON()).toBeNull());
});
