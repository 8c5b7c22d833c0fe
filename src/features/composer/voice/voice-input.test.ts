import { useHeardClip } from '@/core/busy/heard-clip';
import { resetMeetingCallStore, useMeetingCallStore } from '@/core/busy/meeting-call';
import { usePhoneCallStore } from '@/core/busy/phone-call';
import { addPromptHost, answerRationale, usePrompts } from '@/core/prompts/prompts';
import { socketStatus } from '@/core/socket/socket';
import type { CapturedSound } from '@/platform/captured-sound';
import * as device from '@/platform/microphone';
import { SOON_MS } from './dictation';
import { VoiceInput } from './voice-input';

jest.mock('@/platform/microphone');
const phone = jest.mocked(device);

let changeActivity = (_: 'active' | 'background') => {};
jest.mock('@/platform/app-state', () => ({
  getAppActivity: () => 'active',
  onAppActivity: (listener: typeof changeActivity) => {
    changeActivity = listener;
    return () => {};
  },
}));

const microphone = { start: jest.fn(async () => {}), close: jest.fn() };
const settle = () => new Promise((resolve) => setTimeout(resolve, 5));

/** A screen with voice input, and everything it is told. */
function openScreen() {
  const told: string[] = [];
  const input = new VoiceInput();
  const leave = input.attach(() => ({
    onDone: (text) => told.push(`done ${text}`),
    onError: (message) => told.push(`error ${message}`),
    onUnwritten: ({ frames }) => told.push(`kept ${frames.length}`),
  }));
  return { input, leave, told, state: () => input.status.getState().state };
}

/** One second of sound, enough to be sent. */
function speak() {
  const hear = phone.openMicrophone.mock.lastCall![1] as (sound: CapturedSound) => void;
  hear({ data: new Int16Array(16_000).fill(3000).buffer, sampleRate: 16_000, channels: 1 });
}

beforeAll(async () => {
  addPromptHost();
  socketStatus.setState('failed', true);
  globalThis.fetch = async () => new Response('data: {"done":true,"text":"你好"}');
});
beforeEach(() => {
  jest.clearAllMocks();
  phone.getMicrophonePermission.mockResolvedValue({ granted: true, canAskAgain: true });
  phone.askMicrophonePermission.mockResolvedValue({ granted: true, canAskAgain: true });
  phone.openMicrophone.mockReturnValue(microphone);
});

test('dictates once, however often it is started and stopped', async () => {
  const { input, told, state } = openScreen();
  await Promise.all([input.start(), input.start()]);
  expect(phone.openMicrophone).toHaveBeenCalledTimes(1);
  expect(state()).toBe('listening');
  speak();
  input.stop();
  input.stop();
  await settle();
  expect(told).toEqual(['done 你好']);
  expect(state()).toBe('idle');
});

test('a video and a dictation end each other, and what was said stays', async () => {
  useHeardClip.setState({ id: 'video' });
  const { input, told } = openScreen();
  await input.start();
  expect(useHeardClip.getState().id).toBeNull();
  speak();
  useHeardClip.setState({ id: 'video' });
  await settle();
  expect(told).toEqual(['done 你好']);
});

test('a stop while the permission is being asked for gives the start up', async () => {
  phone.getMicrophonePermission.mockResolvedValue({ granted: false, canAskAgain: true });
  const { input, told, state } = openScreen();
  const started = input.start();
  await settle();
  expect(usePrompts.getState().rationale?.icon).toBe('microphone');
  input.stop();
  answerRationale(true);
  await started;
  expect(phone.openMicrophone).not.toHaveBeenCalled();
  expect([state(), ...told]).toEqual(['idle']);

  void input.start();
  await settle();
  answerRationale(true);
  await settle();
  expect(state()).toBe('listening');
  input.cancel();
});

test('every start during a call is refused with its reason', async () => {
  const { input, told } = openScreen();
  usePhoneCallStore.setState({ phase: 'connected' });
  await input.start();
  await input.start();
  useMeetingCallStore.setState({ status: 'joining' });
  await input.start();
  usePhoneCallStore.setState({ phase: null });
  resetMeetingCallStore();
  const call = 'error 通话中，无法使用语音输入';
  expect(told).toEqual([call, call, 'error 会议进行中，无法使用语音输入']);
  expect(phone.getMicrophonePermission).not.toHaveBeenCalled();
});

test('a call that begins meanwhile ends the dictation, and what was said until then counts', async () => {
  const { input, told, state } = openScreen();
  await input.start();
  speak();
  usePhoneCallStore.setState({ phase: 'incoming' });
  await settle();
  expect([state(), ...told]).toEqual(['idle', 'done 你好']);
  usePhoneCallStore.setState({ phase: null });
});

test('a microphone that does not start is closed, and may work the next time', async () => {
  const { input, told, state } = openScreen();
  microphone.start.mockRejectedValueOnce(new Error('held by another app'));
  await input.start();
  expect(told).toEqual(['error 录音启动失败']);
  expect(microphone.close).toHaveBeenCalled();
  await input.start();
  expect(state()).toBe('listening');
  input.cancel();
});

test('another press ends a long wait for the text, and what was said is kept; two quick ones end nothing', async () => {
  const { input, told, state } = openScreen();
  await input.start();
  speak();
  const answer = globalThis.fetch;
  globalThis.fetch = () => new Promise(() => {});
  input.stop();
  input.putAside();
  expect(state()).toBe('finishing');
  const now = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + SOON_MS + 1);
  input.putAside();
  now.mockRestore();
  globalThis.fetch = answer;
  expect([state(), ...told]).toEqual(['idle', 'kept 10']);
});

test('in the background what was said counts, on another screen it waits', async () => {
  const { input, told, leave } = openScreen();
  await input.start();
  speak();
  changeActivity('background');
  await settle();
  expect(told).toEqual(['done 你好']);

  await input.start();
  speak();
  input.stop();
  leave();
  await settle();
  expect(told).toEqual(['done 你好', 'kept 10']);
});
