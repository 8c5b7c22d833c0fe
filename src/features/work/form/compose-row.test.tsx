import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { ComposeRow } from './compose-row';

const field = () => screen.getByLabelText('补充说明');
const send = () => fireEvent.press(screen.getByRole('button', { name: '发送' }));

test.each([
  ['went through', { answer: null }, '周五可以。还有一点', '还有一点'],
  ['went through, and the sent part was changed', { answer: null }, '周四可以。', '周四可以。'],
  ['failed', null, '周五可以。还有一点', '周五可以。还有一点'],
])('words typed while a send %s are still there', async (label, result, typed, left) => {
  let end = (_: typeof result) => {};
  const onSend = jest.fn(() => new Promise<typeof result>((resolve) => (end = resolve)));
  const row = <ComposeRow place={label} placeholder="补充说明" onSend={onSend} />;
  const { unmount } = render(row);
  fireEvent.changeText(field(), '周五可以。');
  send();
  fireEvent.changeText(field(), typed);
  send();
  // A sheet closes easily, and opens again.
  unmount();
  render(row);
  send();
  await act(async () => end(result));
  expect(onSend.mock.calls).toEqual([['周五可以。']]);
  expect(field()).toHaveProp('value', left);
});
