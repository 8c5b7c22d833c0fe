import { act, fireEvent, screen } from '@testing-library/react-native';
import type { ConfirmBatchInput } from '@/contracts/cards';
import type { ChatMessageDto } from '@/contracts/messages';
import { fakeSite, type Route } from '@/core/http/fake-site.fixture';
import { renderApp } from '@/core/render-app.fixture';
import { messageOf } from '@/features/messages/message.fixture';
import { useToast } from '@/ui';
import { draftOf } from '../draft.fixture';
import { BatchDraftBar } from './batch-draft-bar';

test('of more drafts than the site takes at once, those that got through are confirmed and the rest can be tried again', async () => {
  const ids = Array.from({ length: 22 }, (_, index) => `d${index + 1}`);
  const messages = ids.map((draftId, index) =>
    messageOf(index + 1, { kind: 'card', senderType: 'assistant', content: { draftId } }),
  );
  const confirm: Route = ({ body }) => {
    const { draftIds } = body as ConfirmBatchInput;
    if (draftIds.includes('d22')) return 'offline';
    const results = draftIds.map((draftId) => ({ draftId, ok: true }));
    return { body: { confirmed: results.length, failed: 0, results } };
  };
  const drafts = ids.map((id): [string, Route] => [`GET /intents/drafts/${id}`, { body: draftOf({ id }) }]);
  fakeSite({ ...Object.fromEntries(drafts), 'POST /intents/confirm-batch': confirm });
  renderApp(<BatchDraftBar conversation={{ id: 'c' }} messages={messages} hasMoreAfter={false} />);
  fireEvent.press(await screen.findByText('全部确认（22）'));
  expect(await screen.findByText('全部确认（2）')).toBeTruthy();
  expect(useToast.getState().message).toMatch(/^已确认 20 张，2 张未能执行：./);
});

test('among old messages, the drafts that were shown last can still be decided on, and no others', async () => {
  const cards = (ids: string[]) =>
    ids.map((draftId, index) => messageOf(index + 1, { kind: 'card', senderType: 'assistant', content: { draftId } }));
  const ids = ['new1', 'new2', 'new3', 'old1', 'old2'];
  fakeSite(Object.fromEntries(ids.map((id) => [`GET /intents/drafts/${id}`, { body: draftOf({ id }) }])));
  const bar = (messages: ChatMessageDto[], hasMoreAfter: boolean) => (
    <BatchDraftBar conversation={{ id: 'c' }} messages={messages} hasMoreAfter={hasMoreAfter} />
  );
  const { rerender } = renderApp(bar(cards(ids.slice(0, 3)), false));
  await screen.findByText('全部确认（3）');
  rerender(bar(cards(ids.slice(3)), true));
  await act(async () => {});
  expect(screen.getByText('全部确认（3）')).toBeTruthy();
});
