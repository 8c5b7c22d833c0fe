import { fireEvent, screen } from '@testing-library/react-native';
import type { DirectoryMember } from '@/contracts/people';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderApp } from '@/core/render-app.fixture';
import { PersonPickerSheet } from './person-picker-sheet';

const person = (id: string, name: string): DirectoryMember => ({ id, name, status: 'active' });

test.each<[string, { people?: DirectoryMember[]; error?: Error }]>([
  ['are still to come', {}],
  ['couldn’t be read', { error: new Error() }],
  ['aren’t searched for', { people: [person('chen', '陈志远')] }],
])('who stands first can be chosen while the others %s', (_, { people, error = null }) => {
  fakeSite({});
  const onSelect = jest.fn();
  const query = { error, refetch: () => {} };
  const sheet = { visible: true, onClose: () => {}, title: '负责人', first: person('lin', '我自己') };
  renderApp(<PersonPickerSheet {...sheet} {...{ people, query, onSelect }} selectedId={null} />);
  fireEvent.changeText(screen.getByLabelText('搜索成员'), '韦');
  fireEvent.press(screen.getByText('我自己'));
  expect(onSelect).toHaveBeenCalledWith(person('lin', '我自己'));
});
