import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { ModalPage } from './modal-page';
import { toast } from './toast';

test('a page that covers the toasts shows them itself, and leaves its closing to its owner', () => {
  const onClose = jest.fn();
  render(
    <ModalPage visible title="新建会议" onClose={onClose} confirmLabel="保存" onConfirm={() => {}} confirmLoading>
      <Text>主题</Text>
    </ModalPage>,
  );
  act(() => toast('保存失败', 'error'));
  expect(screen.getByText('保存失败')).toBeTruthy();
  expect(screen.getByRole('button', { name: '保存' })).toBeDisabled();
  fireEvent.press(screen.getByRole('button', { name: '取消' }));
  expect(onClose).toHaveBeenCalledTimes(1);
  expect(screen.getByText('主题')).toBeTruthy();
});
