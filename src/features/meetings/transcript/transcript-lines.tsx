import type { ReactElement } from 'react';
import { useRef } from 'react';
import { FlatList, type NativeScrollEvent, StyleSheet, View } from 'react-native';
import { segmentTime } from '@/features/work/meetings/meeting-times';
import type { TranscriptRow } from '@/features/work/meetings/transcript-rows';
import { Avatar, space, Text } from '@/ui';

/** Who is no further from the end than this reads along. */
const NEAR_END = 48;

type TranscriptFeedProps = { lines: readonly TranscriptRow[]; empty: ReactElement };

/** A transcript that goes on while it is read. It follows what is said as long as its end is in view. */
export function TranscriptFeed({ lines, empty }: TranscriptFeedProps) {
  const list = useRef<FlatList<TranscriptRow>>(null);
  const isAtEnd = useRef(true);
  const offset = useRef(0);
  const note = ({ contentSize, layoutMeasurement, contentOffset: { y } }: NativeScrollEvent) => {
    if (contentSize.height - layoutMeasurement.height - y < NEAR_END) isAtEnd.current = true;
    // Only a reader scrolls back; on its own way to the end the list may be far from it.
    else if (y < offset.current) isAtEnd.current = false;
    offset.current = y;
  };
  return (
    <FlatList
      ref={list}
      data={lines}
      keyExtractor={({ key }) => key}
      renderItem={({ item }) => <Line row={item} />}
      ListEmptyComponent={empty}
      scrollEventThrottle={100}
      onScroll={({ nativeEvent }) => note(nativeEvent)}
      onContentSizeChange={() => {
        if (isAtEnd.current && lines.length) list.current?.scrollToEnd({ animated: true });
      }}
      contentContainerStyle={lines.length ? styles.feed : styles.empty}
    />
  );
}

/** The last lines of a transcript. */
export const TranscriptPreview = ({ lines, limit = 20 }: { lines: readonly TranscriptRow[]; limit?: number }) => (
  <View style={styles.lines}>
    {lines.slice(-limit).map((row) => (
      <Line key={row.key} row={row} />
    ))}
  </View>
);

function Line({ row }: { row: TranscriptRow }) {
  const { speaker, text } = row.kind === 'segment' ? row.segment : row.line;
  const isInterim = row.kind === 'live' && !row.line.final;
  const time = row.kind === 'segment' ? segmentTime(row.segment) : null;
  return (
    <View style={styles.line}>
      {speaker ? <Avatar name={speaker} size={32} /> : null}
      <View style={styles.said}>
        {(speaker || time) && (
          <View style={styles.meta}>
            {speaker ? (
              <Text variant="bodyStrong" numberOfLines={1} style={styles.speaker}>
                {speaker}
              </Text>
            ) : null}
            {time && (
              <Text variant="label" tone="tertiary">
                {time}
              </Text>
            )}
          </View>
        )}
        <Text tone={isInterim ? 'tertiary' : 'primary'}>{text}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  feed: { gap: space.xl, padding: space.gutter },
  empty: { flexGrow: 1, justifyContent: 'center' },
  lines: { gap: space.xl },
  line: { flexDirection: 'row', gap: space.l },
  said: { flex: 1 },
  meta: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  speaker: { flexShrink: 1 },
});
