import { act, screen } from '@testing-library/react-native';
import { renderApp } from '@/core/render-app.fixture';
import { conversation } from '../conversation.fixture';
import { noteUnsentIn } from '../sending/unsent-in.data';
import { SectionHeader } from './section-header';

test('a folded section says that a message in it was not sent, until it is sent or given up', () => {
  const rows = [conversation({ id: 'group', type: 'group' })];
  const section = { key: 'group', title: '群聊 · 1', attention: false, collapsed: true, rows, data: [] } as const;
  noteUnsentIn(['group']);
  renderApp(<SectionHeader section={section} onToggle={jest.fn()} />);
  expect(screen.getByRole('button', { name: '群聊 · 1, 未发送的内容' })).toBeTruthy();
  act(() => noteUnsentIn([]));
  expect(screen.getByRole('button', { name: '群聊 · 1' })).toBeTruthy();
});
