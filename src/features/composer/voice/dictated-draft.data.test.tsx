import { act } from '@testing-library/react-native';
import { renderAppHook } from '@/core/render-app.fixture';
import { EMPTY_DRAFT, getDraft, useDrafts } from '../drafts.data';
import { useDictatedDraft } from './dictated-draft.data';
import type { VoiceListener } from './voice-input';

let hear: VoiceListener = {};
jest.mock('./use-voice-input.data', () => ({
  useVoiceInput: (listener: VoiceListener) => {
    hear = listener;
    return { state: 'listening', level: 0, seconds: 0, start: jest.fn(), stop: jest.fn() };
  },
}));

test('a message that comes back while somebody dictates the next one stays above it', () => {
  const { send, settle } = useDrafts.getState();
  renderAppHook(() => useDictatedDraft('c1'));
  const sent = { ...EMPTY_DRAFT, text: '周五评审' };
  send('c1', sent, EMPTY_DRAFT);
  act(() => hear.onText?.('带上'));
  act(() => settle('c1', sent, false));
  act(() => hear.onText?.('带上图纸'));
  act(() => hear.onDone?.('带上图纸。'));
  expect(getDraft('c1').text).toBe('周五评审\n带上图纸。');
});
