const mockSession = {
  isOpen: false,
  outputs: [] as string[],
  selected: [] as string[],
  /** The phone does this only later, and a start that finds the session open is lost. */
  turn: async (isOpen: boolean) => {
    if (isOpen !== mockSession.isOpen) setTimeout(() => Object.assign(mockSession, { isOpen }), 20);
  },
};
jest.mock('@livekit/react-native', () => ({
  AndroidAudioTypePresets: {},
  AudioSession: {
    configureAudio: async () => {},
    startAudioSession: () => mockSession.turn(true),
    stopAudioSession: () => mockSession.turn(false),
    getAudioOutputs: async () => (mockSession.isOpen ? mockSession.outputs : []),
    selectAudioOutput: async (output: string) => void mockSession.selected.push(output),
  },
}));
const { startCallAudio, stopCallAudio, selectCallOutput } =
  jest.requireActual<typeof import('./call-audio')>('./call-audio');

afterEach(stopCallAudio);

test.each([
  [
    ['speaker', 'earpiece'],
    ['speaker', 'earpiece'],
  ],
  [
    ['bluetooth', 'speaker', 'earpiece'],
    ['speaker', 'bluetooth'],
  ],
  [
    ['speaker', 'headset'],
    ['speaker', 'headset'],
  ],
])('with %j a call begins where one listens, and comes back there from the loudspeaker', async (outputs, selected) => {
  Object.assign(mockSession, { isOpen: false, outputs, selected: [] });
  await startCallAudio('earpiece', () => {});
  await selectCallOutput('speaker');
  await selectCallOutput('earpiece');
  expect(mockSession.selected).toEqual(selected);
});

test('a call that begins as another one ends keeps its sound', async () => {
  Object.assign(mockSession, { isOpen: true, outputs: ['speaker'] });
  await stopCallAudio();
  await startCallAudio('speaker', () => {});
  await new Promise((done) => void setTimeout(done, 50));
  expect(mockSession.isOpen).toBe(true);
});
