import { act, fireEvent, screen } from '@testing-library/react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { renderApp } from '@/core/render-app.fixture';
import { openInAppBrowser } from '@/platform/browser';
import { useToast } from '@/ui';
import { RunSources } from './run-sources';

jest.mock('@/platform/browser', () => ({ openInAppBrowser: jest.fn(async () => ({ type: 'dismiss' })) }));

test('a web source opens in the browser, and nothing else does', () => {
  const links = ['https://example.com/a', 'file:///etc/hosts', 'javascript:alert(1)', 'intent://scan'];
  renderApp(<RunSources knowledge={[]} web={links.map((link) => ({ title: link, link }))} />);
  fireEvent.press(screen.getByText('网络来源（4）'));
  for (const link of links) {
    useToast.getState().hide();
    fireEvent.press(screen.getByText(link));
    expect(useToast.getState().message).toBe(link.startsWith('https') ? null : '无法打开来源');
  }
  expect(jest.mocked(openInAppBrowser).mock.calls).toEqual([[links[0]]]);
});

test('a document that is closed by now shows nothing of what was read earlier', async () => {
  const answers = [{ body: { title: '价格表', content: '底价' } }, { status: 403 }];
  fakeSite({ 'GET /knowledge/items/a': () => answers.shift()! });
  renderApp(<RunSources knowledge={[{ itemId: 'a', title: '资料' }]} web={[]} />);
  fireEvent.press(screen.getByText('企业知识（1）'));
  fireEvent.press(screen.getByText('资料'));
  await screen.findByText('底价');
  await act(() => queryClient.invalidateQueries());
  await screen.findByText('你没有查看该资料的权限');
  expect(screen.queryByText(/底价|价格表/)).toBeNull();
});

test('a document shows its text, or that the person may not read it', async () => {
  fakeSite({ 'GET /knowledge/items/a': { body: { content: '第一章' } }, 'GET /knowledge/items/b': { status: 403 } });
  const knowledge = ['a', 'b'].map((itemId) => ({ itemId, title: `资料 ${itemId}` }));
  renderApp(<RunSources knowledge={knowledge} web={[]} />);
  fireEvent.press(screen.getByText('企业知识（2）'));
  fireEvent.press(screen.getByText('资料 a'));
  await screen.findByText('第一章');
  fireEvent.press(screen.getByText('资料 b'));
  await screen.findByText('你没有查看该资料的权限');
  expect(screen.queryByText('重试')).toBeNull();
});
