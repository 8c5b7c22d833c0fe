import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import { FollowedList } from '@/features/work/meetings/followed-list';
import { t } from '@/i18n/locale';
import { callColor, space } from '@/ui';
import { useCallTranscript } from '../calls.data';
import { type CallLine, lineTime } from '../rules/transcript';
import { CallText } from './call-text';

/** What is said in the current call. */
export function TranscriptPanel({ callId }: { callId: string }) {
  const { lines } = useCallTranscript(callId);
  const [entrance] = useState(() => new Animated.Value(0));

  useEffect(() => {
    const easing = Easing.out(Easing.quad);
    Animated.timing(entrance, { toValue: 1, duration: 200, easing, useNativeDriver: true }).start();
  }, [entrance]);

  const translateY = entrance.interpolate({ inputRange: [0, 1], outputRange: [12, 0] });
  return (
    <Animated.View style={[styles.panel, { opacity: entrance, transform: [{ translateY }] }]}>
      {lines.length > 0 ? (
        <FollowedList
          data={lines}
          keyOf={({ seq }) => String(seq)}
          render={(line) => <PanelLine line={line} />}
          padding={space.xl}
          gap={space.l}
        />
      ) : (
        <View style={styles.empty}>
          <CallText variant="value" tone="tertiary">
            {t('说话内容会实时显示在这里')}
          </CallText>
        </View>
      )}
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
  empty: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  meta: { flexDirection: 'row', gap: space.m },
  speaker: { flexShrink: 1 },
  time: { fontVariant: ['tabular-nums'] },
});
