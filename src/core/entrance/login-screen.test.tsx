import { act, fireEvent, screen } from '@testing-library/react-native';
import { renderRouter } from 'expo-router/testing-library';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { watchForLine } from '@/core/query/query-client';
import { AppProviders } from '@/core/render-app.fixture';
import { onSignedOut, signOut } from '@/core/session/session';
import { BAKED_SERVERS, getServer, setServer } from '@/core/site/site-store';
import { setToken } from '@/core/site/token';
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

/** What a site that mails new passwords says of itself. */
function mailingSite() {
  const { webUrl, apiUrl, kind, displayName } = getServer();
  const site = { v: 1, deploymentKey: 'hk', region: 'hk', kind, displayName, webUrl, apiUrl, status: 'active' };
  return { body: { ...site, features: { accountMail: true } } };
}

test('offers the way to a new password as soon as the site can be asked', async () => {
  jest.useFakeTimers();
  let hasLine = false;
  fakeSite({ 'GET /site': () => (hasLine ? mailingSite() : 'offline') });
  renderRouter({ index: LoginScreen }, { wrapper: AppProviders });
  const stopWatch = watchForLine();
  await act(() => jest.advanceTimersByTimeAsync(3000));
  expect(screen.queryByText('忘记密码？')).toBeNull();
  hasLine = true;
  await act(() => jest.advanceTimersByTimeAsync(10_000));
  expect(screen.getByText('忘记密码？')).toBeTruthy();
  stopWatch();
  jest.useRealTimers();
});

test('offers it also when somebody has just signed out, however late the site answers', async () => {
  let answer = () => {};
  const answered = new Promise<void>((resolve) => {
    answer = resolve;
  });
  fakeSite({ 'GET /site': () => answered.then(mailingSite), 'POST /auth/logout': { status: 204 } });
  await setToken('token');
  const leaving = signOut({ callServer: true });
  renderRouter({ index: LoginScreen }, { wrapper: AppProviders });
  await act(() => leaving);
  answer();
  expect(await screen.findByText('忘记密码？')).toBeTruthy();
});

test('whoever chooses another site signs in there and nowhere else, however slowly it answers', async () => {
  let letGo = () => {};
  const stop = onSignedOut(
    () =>
      new Promise<void>((resolve) => {
        letGo = resolve;
      }),
  );
  const calls = fakeSite({ 'GET /site': () => new Promise(() => {}), 'POST /auth/login': wrongPassword });
  renderRouter({ index: LoginScreen }, { wrapper: AppProviders });
  const [old, next] = [getServer(), BAKED_SERVERS.find(({ id }) => id !== getServer().id)!];
  const trySignIn = () => {
    fireEvent.changeText(screen.getByLabelText('账号'), 'lin');
    fireEvent.changeText(screen.getByLabelText('密码'), 'pass');
    fireEvent(screen.getByLabelText('密码'), 'submitEditing');
  };
  fireEvent.changeText(screen.getByLabelText('密码'), 'pass');
  fireEvent.press(screen.getByRole('button', { name: new RegExp(`^服务器 ${old.displayName}`) }));
  fireEvent.press(screen.getByRole('button', { name: next.displayName }));
  expect(await screen.findByRole('button', { name: `服务器 ${next.displayName}` })).toBeBusy();
  expect(screen.getByLabelText('密码').props.value).toBe('');
  trySignIn();
  await act(async () => letGo());
  trySignIn();
  expect(await screen.findByText('邮箱或密码错误')).toBeTruthy();
  const posts = calls.filter(({ route }) => route === 'POST /auth/login');
  expect(posts.map(({ url }) => new URL(url).origin)).toEqual([next.apiUrl]);
  stop();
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
