import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { Citation } from '@/contracts/citations';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderApp } from '@/core/render-app.fixture';
import { useToast } from '@/ui';
import { CitationProvider, SourceList } from './citations';
import type { Passage } from './citations.data';

const ROUTE = 'GET /knowledge/items/handbook/node?key=s1%262&versionId=v1';
const NODE: Passage = {
  documentTitle: '手册',
  breadcrumb: [],
  citation: '第一节',
  unitHeading: null,
  unitText: '第一节 每周五交周报。',
  pageSize: null,
  pageImageUrl: null,
  figureImageUrl: null,
};
const SOURCES = [
  { itemId: 'handbook', title: '工作手册', numbers: [1, 2] },
  { itemId: 'unknown', title: '别的文件', numbers: [] },
];

/** Opens the source of a citation from the list below an answer. */
function openSource(citation: Partial<Citation>) {
  const cited = { itemId: 'handbook', key: 's1&2', versionId: 'v1', kind: 'text', status: 'verified', ...citation };
  renderApp(
    <CitationProvider>
      <SourceList cited={SOURCES} citations={[cited as Citation]} />
    </CitationProvider>,
  );
  fireEvent.press(screen.getByText('企业知识（2）'));
  fireEvent.press(screen.getByText('工作手册'));
}

test.each<[what: string, citation: Partial<Citation>, node: Partial<Passage>, shown: string[], not: string[]]>([
  ['a quote in its passage', { quote: '每周五' }, {}, ['每周五'], ['引文：每周五']],
  ['a quote in other words', { quote: '周五' }, { unitText: '每周五交。', unitHeading: '周报' }, ['周报', '周五'], []],
  ['a quote that is not there', { quote: '每周一' }, {}, [NODE.unitText, '引文：每周一'], ['每周一']],
  ['the quote of a figure', { kind: 'figure', quote: '每周五' }, {}, [NODE.unitText, '引文：每周五'], ['每周五']],
  ['a figure without a quote', { kind: 'figure', quote: '' }, {}, [NODE.unitText], ['引文：']],
  ['a passage that begins with its heading', { quote: '' }, { unitHeading: '第一节' }, [NODE.unitText], []],
])('%s', async (_, citation, node, shown, hidden) => {
  fakeSite({ [ROUTE]: { body: { ...NODE, ...node } } });
  openSource(citation);
  await screen.findByText('手册');
  for (const text of shown) expect(screen.getByText(text)).toBeTruthy();
  for (const text of hidden) expect(screen.queryByText(text)).toBeNull();
});

test.each([
  [403, '当前无权打开该来源。'],
  [404, '当前无权打开该来源。'],
  [500, '系统繁忙'],
])('a source that answers %i is told and closed, and asked for once', async (status, message) => {
  const calls = fakeSite({ [ROUTE]: { status, body: { code: 'X', message: '系统繁忙' } } });
  openSource({});
  await waitFor(() => expect(useToast.getState().message).toBe(message));
  expect(calls).toHaveLength(1);
  useToast.getState().hide();
});

test('a document without a citation in the answer leads nowhere', () => {
  fakeSite({});
  openSource({});
  expect(screen.getByRole('button', { name: '别的文件' })).toBeDisabled();
});
