import { act, fireEvent, screen } from '@testing-library/react-native';
import type { ComponentProps } from 'react';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderApp } from '@/core/render-app.fixture';
import { useToast } from '@/ui/toast';
import { FileActionSheet } from './file-action-sheet';

const ACTIONS = ['预览', '复制', '下载', '转发', '发送到对话'];

test.each<[string, Partial<ComponentProps<typeof FileActionSheet>>, string[]]>([
  ['a picture', { name: 'a.png', size: 1 }, ACTIONS],
  ['a file of unknown size', { name: 'a.pdf' }, ['预览', '下载', '转发']],
  ['a document of an approval', { name: 'a.pdf', size: 1, approvalId: 'a1' }, ['预览', '下载']],
  ['a picture of an approval, seen already', { name: 'a.png', size: 1, approvalId: 'a1', inPreview: true }, ['复制']],
])('what can be done with %s', (_, file, actions) => {
  renderApp(<FileActionSheet fileId="f1" name="" visible onClose={() => {}} {...file} />);
  expect(ACTIONS.filter((label) => screen.queryByRole('button', { name: label }))).toEqual(actions);
});

test('what is written along with a file outlives its sheet, closed by a stray touch or before the site refuses', async () => {
  jest.useFakeTimers();
  let refuse = () => {};
  fakeSite({
    'GET /directory/members': { body: [{ id: 'chen', name: '陈志远', status: 'active' }] },
    'POST /conversations/direct': () =>
      new Promise((resolve) => {
        refuse = () => resolve({ status: 403, body: { code: 'FORBIDDEN', message: '对方已离职' } });
      }),
  });
  const open = async () => {
    const sheet = renderApp(<FileActionSheet fileId="f1" name="a.pdf" size={1} visible onClose={() => {}} />);
    fireEvent.press(screen.getByText('发送到对话'));
    fireEvent.press(await screen.findByLabelText('发送给 陈志远'));
    return sheet;
  };
  const note = () => screen.getByLabelText('留言（可选）');
  const first = await open();
  fireEvent.changeText(note(), '请看第三页');
  first.unmount();
  const second = await open();
  expect(note().props.value).toBe('请看第三页');
  fireEvent.press(screen.getByRole('button', { name: '发送' }));
  await act(async () => {});
  second.unmount();
  await act(async () => refuse());
  expect(useToast.getState().message).toBe('发送失败：对方已离职');
  await open();
  expect(note().props.value).toBe('请看第三页');
});
