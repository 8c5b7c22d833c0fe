import { fireEvent, render, screen } from '@testing-library/react-native';
import { TextDialog } from './text-dialog';

const dialog = (initialValue: string, visible = true) => (
  <TextDialog
    {...{ visible, initialValue, title: '改名', label: '名称' }}
    validate={() => true}
    onCancel={() => {}}
    onSubmit={async () => {}}
  />
);
const text = () => screen.getByLabelText('名称').props.value;

test('a value that somebody else changes shows, but never in place of words that are being written', () => {
  render(dialog('官网'));
  screen.rerender(dialog('新官网'));
  expect(text()).toBe('新官网');
  fireEvent.changeText(screen.getByLabelText('名称'), '我的官网');
  screen.rerender(dialog('他的官网'));
  expect(text()).toBe('我的官网');
  screen.rerender(dialog('他的官网', false));
  screen.rerender(dialog('大家的官网', false));
  screen.rerender(dialog('大家的官网'));
  expect(text()).toBe('大家的官网');
});
