import { act } from '@testing-library/react-native';
import { createStore } from 'zustand/vanilla';
import { queryClient } from '@/core/query/query-client';
import { renderAppHook } from '@/core/render-app.fixture';
import { sessionKey } from '@/core/session/session';
import { EMPTY_DRAFT } from '../composer-rules';
import { getDraft, useDrafts } from '../drafts.data';
import { useDictatedDraft } from './dictated-draft.data';
import type { VoiceListener } from './voice-input';

jest.mock('expo-router', () => ({ useFocusEffect: () => {} }));

let listener = (): VoiceListener => ({});
const mockInput = {
  status: createStore(() => ({ state: 'idle', level: 0, seconds: 0 })),
  attach: (attached: typeof listener) => {
    listener = attached;
    return () => {};
  },
  start: async () => {},
  resume: jest.fn(),
};
jest.mock('./voice-input', () => ({ VoiceInput: jest.fn(() => mockInput) }));

test('a message that comes back while somebody dictates the next one stays above it', () => {
  const { send, settle } = useDrafts.getState();
  renderAppHook(() => useDictatedDraft('c1'));
  const sent = { ...EMPTY_DRAFT, text: '周五评审' };
  send('c1', sent, EMPTY_DRAFT);
  act(() => listener().onText?.('带上'));
  act(() => settle(sent, false));
  act(() => listener().onText?.('带上图纸'));
  act(() => listener().onDone?.('带上图纸。'));
  expect(getDraft('c1').text).toBe('周五评审\n带上图纸。');
});

test.each([
  ['takes the place of the words that were heard of it', 1, '', '你好，世界'],
  ['does so also for two dictations in a row', 2, '', '你好，世界'],
  ['stands behind what was written since', 1, '！', '你好，世！ 世界'],
])('what is written down at another try %s', (_, times, typed, text) => {
  const { result } = renderAppHook(() => useDictatedDraft('c2'));
  useDrafts.getState().patch('c2', { text: `你好，世${typed}` });
  act(() => listener().onUnwritten?.({ frames: [], certain: '你好，', shown: '你好，世' }));
  if (times === 2) act(() => listener().onUnwritten?.({ frames: [], certain: '', shown: '' }));
  act(() => result.current.left?.retry());
  const { certain } = mockInput.resume.mock.lastCall[0];
  act(() => listener().onDone?.(`${certain}世界`));
  expect([getDraft('c2').text, result.current.left]).toEqual([text, null]);
});

test('what somebody said when their sign-in ended waits for them, and for nobody else', () => {
  const signIn = (employeeId: string) => queryClient.setQueryData(sessionKey, { employeeId });
  const isOffered = () => renderAppHook(() => useDictatedDraft('c3')).result.current.left !== null;
  signIn('lin');
  const screen = renderAppHook(() => useDictatedDraft('c3'));
  act(() => void queryClient.setQueryData(sessionKey, null));
  screen.rerender({});
  act(() => listener().onUnwritten?.({ frames: [], certain: '', shown: '' }));
  signIn('chen');
  expect(isOffered()).toBe(false);
  signIn('lin');
  expect(isOffered()).toBe(true);
});
