import { act, fireEvent, screen } from '@testing-library/react-native';
import { renderRouter } from 'expo-router/testing-library';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { AppProviders } from '@/core/render-app.fixture';
import { ConnectScreen } from './connect-screen';

const mockCamera = { read: (_: string) => {} };
jest.mock('@/platform/qr-camera', () => ({
  canScanCodes: () => true,
  useCameraPermission: () => ({ granted: true, canAskAgain: true, ask: () => {} }),
  QrCamera: ({ onRead }: { onRead: (text: string) => void }) => {
    mockCamera.read = onRead;
    return null;
  },
}));

const site = (displayName: string) => ({
  body: {
    v: 1,
    deploymentKey: 'company',
    kind: 'on_prem',
    region: 'hk',
    displayName,
    webUrl: 'http://10.0.0.5',
    apiUrl: 'http://10.0.0.5',
    status: 'active',
    statusMessage: null,
    features: { rtc: true },
  },
});

const lookUp = (address: string) => {
  fireEvent.changeText(screen.getByLabelText('服务器地址'), address);
  fireEvent(screen.getByLabelText('服务器地址'), 'submitEditing');
};

test.each([
  ['', '请输入服务器地址'],
  ['ftp://velmora.example.com', '地址格式不正确'],
  ['http://velmora.example.com', '公网地址必须使用 https'],
])('the address "%s" is refused without asking anybody', async (address, message) => {
  const calls = fakeSite();
  renderRouter({ index: ConnectScreen }, { wrapper: AppProviders });
  lookUp(address);
  expect(await screen.findByText(message)).toBeTruthy();
  expect(calls).toEqual([]);
});

test('only the latest lookup shows what it found', async () => {
  const answers: ((answer: ReturnType<typeof site>) => void)[] = [];
  fakeSite({ 'GET /site': () => new Promise((resolve) => answers.push(resolve)) });
  renderRouter({ index: ConnectScreen }, { wrapper: AppProviders });
  lookUp('10.0.0.4');
  lookUp('10.0.0.5');
  await act(async () => answers[1]?.(site('第二个')));
  await act(async () => answers[0]?.(site('第一个')));
  expect(await screen.findByText('第二个')).toBeTruthy();
  expect(screen.queryByText('第一个')).toBeNull();
});

test('a code that holds no address is refused once, and the scanner goes on until one does', async () => {
  fakeSite({ 'GET /site': site('示例科技') });
  renderRouter({ index: ConnectScreen }, { wrapper: AppProviders });
  fireEvent.press(screen.getByText('扫码连接'));
  const read = (text: string) => act(async () => mockCamera.read(text));
  await read('hello');
  await read('velmora://connect?url=http%3A%2F%2F10.0.0.5');
  expect(screen.getAllByText('二维码无效')).toHaveLength(1);
  act(() => jest.advanceTimersByTime(1500));
  await read('velmora://connect?url=http%3A%2F%2F10.0.0.5');
  expect(await screen.findByText('示例科技')).toBeTruthy();
  expect(screen.getByLabelText('服务器地址').props.value).toBe('http://10.0.0.5');
});
