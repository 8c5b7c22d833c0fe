import { act } from '@testing-library/react-native';
import { Alert } from 'react-native';
import { showAlert } from './alert';

let mockComeBack = () => {};
jest.mock('./app-state', () => ({
  getAppActivity: () => 'background',
  onAppActivity: (listener: typeof mockComeBack) => {
    mockComeBack = listener;
    return () => {};
  },
}));

test('what is asked behind another app waits until somebody is back', async () => {
  const alert = jest.spyOn(Alert, 'alert').mockImplementation();
  showAlert('生成纪要草稿');
  await act(async () => {});
  expect(alert).not.toHaveBeenCalled();
  await act(async () => mockComeBack());
  expect(alert).toHaveBeenCalledTimes(1);
});
