import { fireEvent, screen } from '@testing-library/react-native';
import { renderApp } from '@/core/render-app.fixture';
import { ReasonSheet } from './reason-sheet';

test('a long reason stays whole, and is sent only once it is short enough', () => {
  const sheet = { place: 'a', title: '拒绝', field: { label: '原因' }, submit: { label: '提交' } };
  renderApp(<ReasonSheet visible max={5} {...sheet} onClose={() => {}} onSubmit={async () => ({})} />);
  const field = screen.getByLabelText('原因');
  expect(field.props.maxLength).toBeUndefined();
  fireEvent.changeText(field, '这周在出差');
  expect(screen.getByRole('button', { name: '提交' })).toBeEnabled();
  fireEvent.changeText(field, '这周都在出差');
  expect(screen.getByText('最多 5 个字符，当前 6 个')).toBeTruthy();
  expect(screen.getByRole('button', { name: '提交' })).toBeDisabled();
});
