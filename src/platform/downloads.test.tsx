import { act } from '@testing-library/react-native';
import { shareAsync } from 'expo-sharing';
import { AppState } from 'react-native';
import { download, shareFile } from './downloads';

jest.mock('expo-sharing', () => ({ shareAsync: jest.fn() }));

test('a file keeps its name, and Android can read where it is', async () => {
  const place = await download('https://files.velmora.example/1', ['downloads'], '[终稿] 预算 50%.xlsx');
  expect(decodeURIComponent(place)).toMatch(/\/downloads\/\[终稿\] 预算 50%\.xlsx$/);
  expect(place).not.toMatch(/[[\]]/);
});

test('files are offered one after another, and none behind other apps', async () => {
  const closings: (() => void)[] = [];
  jest.mocked(shareAsync).mockImplementation(() => new Promise((close) => void closings.push(close)));
  const change = jest.spyOn(AppState, 'addEventListener');
  const shown = () => jest.mocked(shareAsync).mock.calls.map(([uri]) => uri);
  const share = (uri: string) => act(async () => void shareFile(uri, { name: uri, mimeType: 'text/plain' }));

  AppState.currentState = 'background';
  await share('a');
  expect(shown()).toEqual([]);
  AppState.currentState = 'active';
  await act(async () => change.mock.calls[0]![1]('active'));
  await share('b');
  expect(shown()).toEqual(['a']);
  await act(async () => closings[0]!());
  expect(shown()).toEqual(['a', 'b']);
});
