import type { ReactElement } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useFollowedList } from '@/features/work/meetings/followed-list.data';
import { segmentTime } from '@/features/work/meetings/meeting-times';
import { Avatar, space, Text } from '@/ui';
import type { TranscriptRow } from './transcript-rows';

type TranscriptFeedProps = { lines: readonly TranscriptRow[]; empty: ReactElement };

/** A transcript that goes on while it is read. */
export function TranscriptFeed({ lines, empty }: TranscriptFeedProps) {
  const followed = useFollowedList<TranscriptRow>();
  return (
    <FlatList
      {...followed}
      data={lines}
      keyExtractor={({ key }) => key}
      renderItem={({ item }) => <Line row={item} />}
      ListEmptyComponent={empty}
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
