import { screen } from '@testing-library/react-native';
import type { ComponentProps } from 'react';
import { renderApp } from '@/core/render-app.fixture';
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
