import { fireEvent, screen } from '@testing-library/react-native';
import type { DirectoryMember } from '@/contracts/people';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderApp } from '@/core/render-app.fixture';
import { PersonPickerSheet } from './person-picker-sheet';

const person = (id: string, name: string): DirectoryMember => ({ id, name, status: 'active' });

test.each<[string, Partial<{ people: DirectoryMember[]; isError: boolean }>]>([
  ['are still to come', {}],
  ['couldn’t be read', { isError: true }],
  ['aren’t searched for', { people: [person('chen', '陈志远')] }],
])('who stands first can be chosen while the others %s', (_, { people, isError = false }) => {
  fakeSite({});
  const onSelect = jest.fn();
  const query = { isError, error: null, refetch: () => {} };
  const sheet = { visible: true, onClose: () => {}, title: '负责人', first: person('lin', '我自己') };
  renderApp(<PersonPickerSheet {...sheet} {...{ people, query, onSelect }} selectedId={null} />);
  fireEvent.changeText(screen.getByLabelText('搜索成员'), '韦');
  fireEvent.press(screen.getByText('我自己'));
  expect(onSelect).toHaveBeenCalledWith(person('lin', '我自己'));
});
