import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { useToast } from '@/ui';
import { type Banner, hideBanner, hideBannerOf, showBanner } from './banners';
import { InAppBanner } from './in-app-banner';
import { addPromptHost } from './prompts';

const show = (title: string, banner: Partial<Banner> = {}) =>
  act(() => showBanner({ kind: 'message', title, ...banner }));
const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));
const isShown = (title: string) => screen.queryByText(title) !== null;

beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  act(hideBanner);
  act(() => jest.runAllTimers());
  jest.useRealTimers();
});

test('without a host the news comes as a toast', () => {
  show('news', { body: 'text' });
  expect(useToast.getState().message).toBe('news\ntext');
});

describe('above the screens', () => {
  let removeHost: () => void;
  beforeEach(() => {
    removeHost = addPromptHost();
    render(<InAppBanner />);
  });
  afterEach(() => removeHost());

  test('each has its own full time', () => {
    show('first');
    pass(3000);
    show('second');
    pass(3999);
    expect(isShown('second')).toBe(true);
    pass(1);
    expect(isShown('second')).toBe(false);
  });

  test('a lively conversation leaves the top of the screen free, and others can still be heard', () => {
    const say = (title: string) => show(title, { conversationId: 'group' });
    say('one');
    pass(2000);
    say('two');
    expect(isShown('two')).toBe(true);
    pass(1900);
    say('three');
    pass(101);
    expect(isShown('three')).toBe(false);
    pass(5000);
    say('four');
    say('five');
    expect(isShown('five')).toBe(false);
    show('from a colleague', { conversationId: 'direct' });
    expect(isShown('from a colleague')).toBe(true);
    pass(5000);
    expect(isShown('five')).toBe(true);
  });

  test('what came as a banner was about to go is told again', () => {
    show('在吗', { conversationId: 'group' });
    pass(3900);
    show('服务器停了', { conversationId: 'group' });
    pass(100);
    expect(isShown('服务器停了')).toBe(false);
    pass(10_000);
    expect(isShown('服务器停了')).toBe(true);
    pass(20_000);
    expect(isShown('服务器停了')).toBe(false);
  });

  let isRead = false;
  test.each([
    ['nothing happens', true, () => {}],
    ['its conversation is opened', false, () => hideBannerOf('group')],
    ['it is read elsewhere', false, () => (isRead = true)],
    ['the person signs out', false, hideBanner],
  ])('when %s after a banner was closed, what it kept from being seen comes later: %s', (_, comes, happen) => {
    isRead = false;
    show('在吗', { conversationId: 'group' });
    show('服务器停了', { conversationId: 'group', isOld: () => isRead });
    fireEvent.press(screen.getByLabelText('关闭'));
    act(() => void happen());
    pass(9999);
    expect(isShown('服务器停了')).toBe(false);
    pass(1);
    expect(isShown('服务器停了')).toBe(comes);
  });

  test('of a flood the first and the latest show, one after the other', () => {
    for (let count = 1; count <= 100; count += 1) show(`news ${count}`, { conversationId: `${count}` });
    expect(isShown('news 1')).toBe(true);
    pass(1000);
    expect(isShown('news 100')).toBe(true);
  });

  test.each([
    ['message', 'reminder'],
    ['message', 'call'],
    ['reminder', 'call'],
  ] as const)('no %s takes the place of a %s', (kind, important) => {
    show('important', { kind: important, durationMs: 8000 });
    show('news', { kind });
    pass(7000);
    expect(isShown('important')).toBe(true);
    pass(2000);
    expect(isShown('news')).toBe(true);
  });

  test.each([
    ['news, text', ['open']],
    ['join', ['join']],
    ['关闭', []],
  ])('a tap on "%s" closes it and does %j', (label, expected) => {
    const done: string[] = [];
    const note = (what: string) => () => void done.push(what);
    show('news', { body: 'text', onPress: note('open'), action: { label: 'join', onPress: note('join') } });
    fireEvent.press(screen.getByLabelText(label));
    expect([isShown('news'), done]).toEqual([false, expected]);
  });
});
