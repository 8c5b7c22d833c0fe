import { AppRegistry } from 'react-native';

const mockFinished: number[] = [];
jest.mock('react-native/Libraries/ReactNative/NativeHeadlessJsTaskSupport', () => ({
  default: { notifyTaskFinished: (task: number) => mockFinished.push(task) },
}));
/** The phone begins the task together with the service. */
const mockPhone = {
  start: async () => AppRegistry.startHeadlessTask(1, 'KeepTimers', {}),
  stop: async () => {},
};
jest.mock('expo', () => ({ requireOptionalNativeModule: () => mockPhone }));
const { startRecordingService } = jest.requireActual<typeof import('./recording-service')>('./recording-service');

test('timers are kept going for as long as the service runs', async () => {
  expect(await startRecordingService('录音中…', '周会')).toBe(true);
  await new Promise((done) => void setTimeout(done));
  expect(mockFinished).toEqual([]);
});
