import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import { FollowedList } from '@/features/work/meetings/followed-list';
import { segmentTime } from '@/features/work/meetings/meeting-times';
import { Avatar, space, Text } from '@/ui';
import type { TranscriptRow } from './transcript-rows';

type TranscriptFeedProps = { lines: readonly TranscriptRow[]; empty: ReactElement };

/** A transcript that goes on while it is read. */
export const TranscriptFeed = ({ lines, empty }: TranscriptFeedProps) =>
  lines.length > 0 ? (
    <FollowedList
      data={lines}
      keyOf={({ key }) => key}
      render={(row) => <Line row={row} />}
      padding={space.gutter}
      gap={space.xl}
    />
  ) : (
    <View style={styles.empty}>{empty}</View>
  );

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
  empty: { flex: 1, justifyContent: 'center' },
  lines: { gap: space.xl },
  line: { flexDirection: 'row', gap: space.l },
  said: { flex: 1 },
  meta: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  speaker: { flexShrink: 1 },
});
