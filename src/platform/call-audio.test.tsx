const mockSession = {
  outputs: [] as string[],
  selected: [] as string[],
};
jest.mock('@livekit/react-native', () => ({
  AndroidAudioTypePresets: {},
  AudioSession: {
    configureAudio: async () => {},
    startAudioSession: async () => {},
    getAudioOutputs: async () => mockSession.outputs,
    selectAudioOutput: async (output: string) => void mockSession.selected.push(output),
  },
}));
const { startCallAudio, selectCallOutput } = jest.requireActual<typeof import('./call-audio')>('./call-audio');

test.each([
  [
    ['speaker', 'earpiece'],
    ['earpiece', 'speaker', 'earpiece'],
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
  Object.assign(mockSession, { outputs, selected: [] });
  await startCallAudio('earpiece');
  await selectCallOutput('speaker');
  await selectCallOutput('earpiece');
  expect(mockSession.selected).toEqual(selected);
});
