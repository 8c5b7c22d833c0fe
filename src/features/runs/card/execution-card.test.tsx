import { fireEvent, screen } from '@testing-library/react-native';
import type { RunStatus } from '@/contracts/runs';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderApp } from '@/core/render-app.fixture';
import { cardOf, eventOf } from '../run.fixture';
import { applyRunStatus } from '../run-rules';
import { ExecutionCard } from './execution-card';

test('the steps stay as the person left them, until the card would do something else by itself', () => {
  fakeSite();
  const card = cardOf({ events: [eventOf(1), eventOf(2, { type: 'status_change' })] });
  const draw = (status: RunStatus) => <ExecutionCard card={applyRunStatus(card, status)} assistantName="小晓" />;
  const { rerender } = renderApp(draw('waiting_input'));
  const turn = (status: RunStatus) => {
    rerender(draw(status));
    return screen.queryByText('第1件事') !== null;
  };
  expect(turn('waiting_input')).toBe(true);
  fireEvent.press(screen.getByText('需要补充 · 1 个步骤'));
  expect(turn('waiting_input')).toBe(false);
  turn('running');
  expect(turn('failed')).toBe(false);
  fireEvent.press(screen.getByText('执行未完成'));
  expect(turn('failed')).toBe(true);
  expect(turn('completed')).toBe(false);
});

test('a run that did nothing has nothing to open', () => {
  renderApp(<ExecutionCard card={cardOf({ status: 'cancelled', state: 'failed' })} assistantName="小晓" />);
  expect(screen.getByText('已撤回')).toBeTruthy();
  expect(screen.queryByRole('button')).toBeNull();
});
