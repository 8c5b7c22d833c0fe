import { openHref } from './open-href';

const opened: unknown[] = [];
const note = (place: unknown) => void opened.push(place);
jest.mock('expo-router', () => ({ router: { push: (place: unknown) => note(place), navigate: note } }));
jest.mock('@/platform/browser', () => ({ openInAppBrowser: async (url: string) => note(url) }));

beforeEach(() => {
  opened.length = 0;
});

test('stacks a space, its page and a task, so that going back leads through them', async () => {
  await openHref('/projects/7?focus=2&tab=plan&task=3');
  expect(opened).toEqual([
    '/project/7?focus=2',
    '/project/7/plan',
    { pathname: '/objects/[type]/[id]', params: { type: 'task', id: '3' } },
  ]);
});

test('opens reminders only for whom they are expected', async () => {
  const openReminders = jest.fn();
  await openHref('/work?reminders=1');
  await openHref('/work?reminders=1', { openReminders });
  expect(openReminders).toHaveBeenCalledTimes(1);
  expect(opened).toEqual([]);
});

test('hands only pages of the web to the browser', async () => {
  for (const link of ['javascript:alert(1)', 'file:///data/x', 'intent://x#Intent;end', 'HTTPS://elsewhere.example/a'])
    await openHref(link);
  expect(opened).toEqual(['https://elsewhere.example/a']);
});
