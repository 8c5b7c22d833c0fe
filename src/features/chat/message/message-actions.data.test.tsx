import { act, renderHook } from '@testing-library/react-native';
import * as Clipboard from 'expo-clipboard';
import { getDraft, useDrafts } from '@/features/composer/drafts.data';
import { messageOf } from '@/features/messages/message.fixture';
import { useToast } from '@/ui';
import type { MessageActionSet } from './body-rules';
import { useMessageActions } from './message-actions.data';

const quote = { kind: 'message' as const, refId: 'id1', title: '陈志远', excerpt: 'm1' };

/** The sheet after a long press on the first message. */
function press(actions: MessageActionSet, regenerate = jest.fn()) {
  const { result } = renderHook(() => useMessageActions('talk', regenerate));
  act(() => result.current.onActions(messageOf(1), actions));
  return result.current.sheet;
}

test('a long press offers what the message allows', () => {
  const regenerate = jest.fn();
  expect(press({ copy: 'm1', quote, retry: true }).options.map(({ label }) => label)).toEqual(['复制', '引用', '重试']);
  const sheet = press({ retry: true }, regenerate);
  expect(sheet.options.map(({ value }) => value)).toEqual(['retry']);
  sheet.onSelect('retry');
  expect(regenerate).toHaveBeenCalledWith('id1');
});

test('a quote joins what is already written', () => {
  useDrafts.getState().patch('talk', { text: '关于这一点' });
  press({ quote }).onSelect('quote');
  expect(getDraft('talk')).toMatchObject({ text: '关于这一点', quote });
});

test('a text counts as copied once the clipboard has it', async () => {
  let accept = (_: boolean) => {};
  jest.spyOn(Clipboard, 'setStringAsync').mockReturnValue(new Promise((done) => (accept = done)));
  press({ copy: 'm1' }).onSelect('copy');
  expect(useToast.getState().message).toBeFalsy();
  await act(async () => accept(true));
  expect(useToast.getState().message).toBe('已复制');
});
