import { act, fireEvent, screen } from '@testing-library/react-native';
import { renderRouter } from 'expo-router/testing-library';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { AppProviders } from '@/core/render-app.fixture';
import { getServer, setServer } from '@/core/site/site-store';
import { LoginScreen } from './login-screen';

const wrongPassword = { status: 400, body: { code: 'UNAUTHENTICATED', message: '邮箱或密码错误' } };

test.each([
  ['an account of blanks', '  ', '', wrongPassword, '请输入邮箱', null],
  ['no password', 'lin', '', wrongPassword, '请输入密码', null],
  ['a wrong password', ' lin ', ' pass ', wrongPassword, '邮箱或密码错误', { email: 'lin', password: ' pass ' }],
  [
    'no connection',
    'lin',
    'pass',
    'offline' as const,
    '网络连接失败，请检查网络后重试',
    { email: 'lin', password: 'pass' },
  ],
])('%s is told in one line', async (_, account, password, answer, message, sent) => {
  const calls = fakeSite({ 'POST /auth/login': answer });
  renderRouter({ index: LoginScreen }, { wrapper: AppProviders });
  fireEvent.changeText(screen.getByLabelText('账号'), account);
  fireEvent.changeText(screen.getByLabelText('密码'), password);
  fireEvent.press(screen.getByText('立即登录'));
  expect(await screen.findByText(message)).toBeTruthy();
  expect(calls.find(({ route }) => route === 'POST /auth/login')?.body ?? null).toEqual(sent);
});

test('what was typed for one site is gone on the next, which says where it is', async () => {
  fakeSite();
  renderRouter({ index: LoginScreen }, { wrapper: AppProviders });
  fireEvent.changeText(screen.getByLabelText('账号'), 'lin');
  fireEvent.changeText(screen.getByLabelText('密码'), 'pass');
  const company = { ...getServer(), id: 'site-acme.lan', kind: 'on_prem', apiUrl: 'http://acme.lan' } as const;
  await act(() => setServer(company));
  expect(['账号', '密码'].map((label) => screen.getByLabelText(label).props.value)).toEqual(['', '']);
  expect(screen.getByText(/acme\.lan/)).toBeTruthy();
});
