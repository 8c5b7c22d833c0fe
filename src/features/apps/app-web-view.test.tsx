import { act } from '@testing-library/react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderApp } from '@/core/render-app.fixture';
import type { WebViewProps } from '@/platform/web-view-types';
import { useToast } from '@/ui/toast';
import { AppWebView } from './app-web-view';

let mockPage: WebViewProps;
jest.mock('@/platform/web-view', () => ({
  PlatformWebView: (props: WebViewProps) => {
    mockPage = props;
    return null;
  },
}));
const mockOpened: string[] = [];
const mockOpen = async (href: string) => void mockOpened.push(href);
jest.mock('@/core/links/open-href', () => ({
  openHref: (href: string) => mockOpen(href),
  openWebPage: (url: string) => mockOpen(url),
}));
jest.mock('@/platform/browser', () => ({ openExternal: (url: string) => mockOpen(url) }));
let mockIsFocused = true;
jest.mock('expo-router', () => ({ useIsFocused: () => mockIsFocused }));

const HR = 'https://hr.example';
const say = (type: string, more = {}) => act(async () => mockPage.onMessage?.(JSON.stringify({ type, ...more }), HR));

beforeEach(() => {
  jest.useFakeTimers();
  fakeSite();
  mockOpened.length = 0;
  mockIsFocused = true;
});
afterEach(() => jest.useRealTimers());

test('a page that would lead to many places at once leads to the first', async () => {
  renderApp(<AppWebView appKey="hr" label="" entryUrl={HR} route={null} surface="page" onClose={() => {}} />);
  for (const to of ['/projects', '/chat?c=1', '/chat?c=2']) await say('vl:navigate', { to });
  mockPage.mayOpen?.('https://elsewhere.example');
  expect(mockOpened).toEqual(['/projects']);
  jest.advanceTimersByTime(2000);
  mockPage.mayOpen?.('tel:110');
  expect(mockOpened).toEqual(['/projects', 'tel:110']);
});

test('a covered page neither closes what lies above it, nor leads away from there, nor speaks up', async () => {
  const close = jest.fn();
  const page = () => <AppWebView appKey="hr" label="" entryUrl={HR} route={null} surface="drawer" onClose={close} />;
  mockIsFocused = false;
  const { rerender } = renderApp(page());
  await say('vl:close');
  await say('vl:toast', { message: '看这里' });
  for (const url of ['https://elsewhere.example', 'velmora://chat/1']) mockPage.mayOpen?.(url);
  expect([close.mock.calls, mockOpened, useToast.getState().message]).toEqual([[], [], null]);
  mockIsFocused = true;
  rerender(page());
  await say('vl:close');
  expect(close).toHaveBeenCalledTimes(1);
});
