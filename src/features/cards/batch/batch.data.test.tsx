import { fireEvent, screen } from '@testing-library/react-native';
import type { ConfirmBatchInput } from '@/contracts/cards';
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
  renderApp(<BatchDraftBar conversation={{ id: 'c' }} messages={messages} />);
  fireEvent.press(await screen.findByText('全部确认（22）'));
  expect(await screen.findByText('全部确认（2）')).toBeTruthy();
  expect(useToast.getState().message).toMatch(/^已确认 20 张，2 张未能执行：./);
});
