import { fireEvent, screen } from '@testing-library/react-native';
import { FlatList, Text } from 'react-native';
import { renderApp } from '@/core/render-app.fixture';
import { TranscriptFeed } from './transcript-lines';
import { mergeTranscript } from './transcript-rows';

test('the feed follows what is said until its reader scrolls back, and again from near its end on', () => {
  const scroll = jest.spyOn(FlatList.prototype, 'scrollToOffset').mockImplementation(() => {});
  const line = { seq: 1, text: '开始吧', final: true, speaker: '周明', speakerEmployeeId: null };
  renderApp(<TranscriptFeed lines={mergeTranscript([], [line])} empty={<Text>…</Text>} />);
  const feed = screen.UNSAFE_getByType(FlatList);
  const follows = (...offsets: number[]) => {
    const [contentSize, layoutMeasurement] = [{ height: 2000 }, { height: 500 }];
    for (const y of offsets)
      fireEvent.scroll(feed, { nativeEvent: { contentSize, layoutMeasurement, contentOffset: { x: 0, y } } });
    scroll.mockClear();
    fireEvent(feed, 'contentSizeChange', 300, 2100);
    return scroll.mock.calls.some(([{ offset }]) => offset >= 2100 - layoutMeasurement.height);
  };
  expect(follows(0)).toBe(true);
  expect(follows(700, 1200)).toBe(true);
  expect(follows(1500, 1452)).toBe(false);
  expect(follows(1453)).toBe(true);
});
