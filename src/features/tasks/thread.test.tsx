import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { TaskCommunication } from '@/contracts/tasks';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderApp } from '@/core/render-app.fixture';
import { useToast } from '@/ui/toast';
import { Thread } from './thread';

const entry = (id: string, body: string): TaskCommunication => ({
  id,
  authorId: 'lin',
  authorName: '林一',
  body,
  createdAt: '2026-06-01T01:00:00.000Z',
});
const before = [entry('1', '好')];

beforeEach(() => useToast.setState({ tone: 'info' }));

test.each([
  ['arrived without an answer', [...before, entry('2', '好')], ''],
  ['never arrived', [...before, entry('2', '周五可以')], '好'],
])('the words of an entry that %s', async (_, now, left) => {
  fakeSite({ 'POST /talk': 'offline' });
  const thread = (items: TaskCommunication[]) => <Thread open items={items} path="/talk" placeholder="补充" />;
  const { rerender } = renderApp(thread(before));
  fireEvent.changeText(screen.getByLabelText('补充'), '好');
  fireEvent.press(screen.getByRole('button', { name: '发送' }));
  await waitFor(() => expect(useToast.getState().tone).toBe('error'));
  expect(screen.getByLabelText('补充')).toHaveProp('value', '好');
  rerender(thread(now));
  expect(screen.getByLabelText('补充')).toHaveProp('value', left);
});
