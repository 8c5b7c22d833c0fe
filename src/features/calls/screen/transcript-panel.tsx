import { useEffect, useState } from 'react';
import { Animated, Easing, FlatList, StyleSheet, View } from 'react-native';
import { useFollowedList } from '@/features/work/meetings/followed-list.data';
import { t } from '@/i18n/locale';
import { callColor, space } from '@/ui';
import { useCallTranscript } from '../calls.data';
import { type CallLine, lineTime } from '../rules/transcript';
import { CallText } from './call-text';

/** What is said in the current call. */
export function TranscriptPanel({ callId }: { callId: string }) {
  const { lines } = useCallTranscript(callId);
  const followed = useFollowedList<CallLine>();
  const [entrance] = useState(() => new Animated.Value(0));

  useEffect(() => {
    const easing = Easing.out(Easing.quad);
    Animated.timing(entrance, { toValue: 1, duration: 200, easing, useNativeDriver: true }).start();
  }, [entrance]);

  const translateY = entrance.interpolate({ inputRange: [0, 1], outputRange: [12, 0] });
  return (
    <Animated.View style={[styles.panel, { opacity: entrance, transform: [{ translateY }] }]}>
      <FlatList
        {...followed}
        data={lines}
        keyExtractor={({ seq }) => String(seq)}
        renderItem={({ item }) => <PanelLine line={item} />}
        contentContainerStyle={styles.lines}
        ListEmptyComponent={
          <View style={styles.empty}>
            <CallText variant="value" tone="tertiary">
              {t('说话内容会实时显示在这里')}
            </CallText>
          </View>
        }
      />
    </Animated.View>
  );
}

function PanelLine({ line: { speaker, startMs, text, final } }: { line: CallLine }) {
  const time = lineTime(startMs);
  return (
    <View>
      <View style={styles.meta}>
        {speaker ? (
          <CallText variant="label" tone="secondary" numberOfLines={1} style={styles.speaker}>
            {speaker}
          </CallText>
        ) : null}
        {time && (
          <CallText variant="label" tone="tertiary" style={styles.time}>
            {time}
          </CallText>
        )}
      </View>
      <CallText tone={final ? 'primary' : 'tertiary'}>{text}</CallText>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { flex: 1, overflow: 'hidden', borderRadius: 16, backgroundColor: callColor.panel },
  lines: { flexGrow: 1, gap: space.l, padding: space.xl },
  empty: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  meta: { flexDirection: 'row', gap: space.m },
  speaker: { flexShrink: 1 },
  time: { fontVariant: ['tabular-nums'] },
});
