import { fireEvent, screen } from '@testing-library/react-native';
import type { ComponentProps } from 'react';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderApp } from '@/core/render-app.fixture';
import { showAlert } from '@/platform/alert';
import { FileActionSheet } from './file-action-sheet';

jest.mock('@/platform/alert', () => ({ showAlert: jest.fn() }));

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

test('a stray touch does not take away what is written along with a file', async () => {
  jest.useFakeTimers();
  fakeSite({ 'GET /directory/members': { body: [{ id: 'chen', name: '陈志远', status: 'active' }] } });
  const onClose = jest.fn();
  renderApp(<FileActionSheet fileId="f1" name="a.pdf" size={1} visible onClose={onClose} />);
  fireEvent.press(screen.getByText('发送到对话'));
  fireEvent.press(await screen.findByLabelText('发送给 陈志远'));
  fireEvent.changeText(screen.getByLabelText('留言（可选）'), '请看第三页');
  fireEvent.press(screen.getAllByLabelText('关闭')[0]!);
  expect(jest.mocked(showAlert).mock.lastCall?.[0]).toBe('放弃修改？');
  expect(onClose).not.toHaveBeenCalled();
});
