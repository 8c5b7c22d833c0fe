import { openLink } from './open-link';

const opened: unknown[] = [];
const note = async (place: unknown) => void opened.push(place);
jest.mock('expo-router', () => ({ router: { push: (place: unknown) => note(place) } }));
jest.mock('@/platform/browser', () => ({
  openInAppBrowser: (url: string) => note(url),
  openExternal: (url: string) => note(`system: ${url}`),
}));

const ID = '11111111-aaaa-1111-AAAA-111111111111';

test.each([
  [` task:${ID} `, { pathname: '/objects/[type]/[id]', params: { type: 'task', id: ID } }],
  ['/work/tasks?focus=7', '/tasks/7'],
  ['HTTPS://a.example/b', 'https://a.example/b'],
  ['mailto:a@a.example', 'system: mailto:a@a.example'],
  ['tel:+85212345678', 'system: tel:+85212345678'],
  [`task:${ID}/x`, null],
  ['javascript:alert(1)', null],
  ['java\nscript:alert(1)', null],
  ['intent://x#Intent;end', null],
  ['file:///data/x', null],
  ['a.example', null],
])('%s', (href, place) => {
  opened.length = 0;
  openLink(href);
  expect(opened).toEqual(place === null ? [] : [place]);
});
