import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderApp } from '@/core/render-app.fixture';
import { NeedInputPrompt } from './need-input-prompt';
import { cardOf, eventOf, questionOf } from './run.fixture';
import { StrandedAnswer } from './stranded-answer';

jest.mock('@/core/links/in-front', () => ({ useInFront: () => true }));

test.each([
  ['somebody else has answered', '正式一点', 1],
  ['arrived, though without an answer', '像写给老朋友', 0],
])('what one wrote to a question that %s', async (_, detail, shown) => {
  const answered = cardOf({
    events: [eventOf(1, { type: 'input_received', detail, createdAt: new Date().toISOString() })],
  });
  fakeSite({ 'GET /runs/run': { body: answered } });
  const { rerender } = renderApp(<NeedInputPrompt asker="talk" request={questionOf('q1')} onAnswer={jest.fn()} />);
  fireEvent.changeText(screen.getByLabelText('其他，请补充'), '像写给老朋友');
  rerender(<StrandedAnswer asker="talk" waiting={null} />);
  expect(screen.getByText('像写给老朋友')).toBeTruthy();
  await act(() => new Promise((done) => setTimeout(done, 50)));
  await waitFor(() => expect(screen.queryAllByText('像写给老朋友')).toHaveLength(shown));
});
