import { act, fireEvent, screen } from '@testing-library/react-native';
import { useEffect } from 'react';
import { BackHandler } from 'react-native';
import { renderApp } from '@/core/render-app.fixture';
import { Composer, type ComposerProps } from './composer';
import { getDraft, useDrafts } from './drafts.data';

// The screen is always the one in front.
jest.mock('expo-router', () => ({ useFocusEffect: (run: () => void) => mockUseEffect(run) }));
const mockUseEffect = useEffect;

const show = (props: Partial<ComposerProps> = {}) => (
  <Composer draftKey="c1" name="" placeholder="输入消息..." onSend={async () => {}} onStop={() => {}} {...props} />
);
const button = (name: string) => screen.getByRole('button', { name });

beforeEach(() => useDrafts.setState({ drafts: {} }));

test('a given text joins the draft once, also when the conversation gets its id later', () => {
  const seed = { text: '帮我看看', nonce: 1 };
  const { rerender } = renderApp(show({ seed }));
  expect(getDraft('c1').text).toBe('帮我看看');
  fireEvent.changeText(screen.getByLabelText('输入消息...'), '改过了');
  rerender(show({ seed: { ...seed } }));
  rerender(show({ seed, draftKey: 'c2' }));
  expect([getDraft('c1').text, getDraft('c2').text]).toEqual(['改过了', '']);
  // Whoever goes back and presses again, or something else in between, finds it once.
  for (const [index, text] of ['订会议室： ', '帮我看看', '订会议室： '].entries())
    rerender(show({ seed: { text, nonce: index + 2 } }));
  expect(getDraft('c1').text).toBe('改过了\n订会议室：\n帮我看看');
});

test('the field says in short what it is for while it shares its row with the buttons', () => {
  renderApp(show({ shortPlaceholder: '消息' }));
  fireEvent(screen.getByLabelText('输入消息...'), 'focus');
  expect(screen.queryByText('消息', { includeHiddenElements: true })).toBeNull();
  fireEvent(screen.getByLabelText('输入消息...'), 'blur');
  expect(screen.getByText('消息', { includeHiddenElements: true })).toBeTruthy();
});

test('the next message goes off while the last one is on its way, and comes back below it if neither arrives', async () => {
  const fail: (() => void)[] = [];
  const onSend = jest.fn(() => new Promise<void>((_, reject) => void fail.push(() => reject(new Error()))));
  renderApp(show({ onSend }));
  const field = screen.getByLabelText('输入消息...');
  for (const text of ['一', '二']) {
    fireEvent.changeText(field, text);
    fireEvent.press(button('发送'));
  }
  fireEvent.changeText(field, '三');
  expect(onSend.mock.calls.map(([text]: unknown[]) => text)).toEqual(['一', '二']);
  await act(async () => fail[0]!());
  await act(async () => fail[1]!());
  expect(getDraft('c1').text).toBe('一\n二\n三');
});

test('the back key closes an open panel first, and leaves the rest to the screen', () => {
  const listen = jest.spyOn(BackHandler, 'addEventListener');
  renderApp(show());
  expect(listen).not.toHaveBeenCalled();
  fireEvent.press(button('添加文件'));
  expect(button('添加文件')).toBeExpanded();
  const pressBack = listen.mock.lastCall?.[1] as () => boolean;
  act(() => expect(pressBack()).toBe(true));
  expect(button('添加文件')).toBeCollapsed();
});
