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
  const layoutMeasurement = { height: 500 };
  const scrollTo = (y: number, height = 2000) =>
    fireEvent.scroll(feed, { nativeEvent: { contentSize: { height }, layoutMeasurement, contentOffset: { x: 0, y } } });
  const follows = (...offsets: number[]) => {
    for (const y of offsets) scrollTo(y);
    scroll.mockClear();
    fireEvent(feed, 'contentSizeChange', 300, 2100);
    return scroll.mock.calls.some(([{ offset }]) => offset >= 2100 - layoutMeasurement.height);
  };
  expect(follows(0)).toBe(true);
  expect(follows(700, 1200)).toBe(true);
  expect(follows(1500, 1452)).toBe(false);
  expect(follows(1453)).toBe(true);
  // The list has taken its rows for higher than they are.
  scrollTo(1300, 1900);
  expect(follows()).toBe(true);
});
