import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Path, RadialGradient, Rect, Stop } from 'react-native-svg';
import { siteNow } from '@/core/site/site-clock';
import { t } from '@/i18n/locale';
import { color, inOneLine, radius, space, Text } from '@/ui';
import { halftoneField } from './halftone';
import { type MediaInFlight, mediaFrameLayout, mediaPercentAt } from './media-progress';

/** What is done sooner needs no panel, unless the site says that it will take its time. */
const APPEARS_AFTER_MS = 1500;
const BOX = 240;
const LEAST_WIDTH = 160;
const GAP = 6;
const PERCENT_ROOM = 72;
const QUEUED_ENERGY = 0.3;

/** Stands where pictures or a video will be as soon as they are made. */
export function MediaGenerationPanel({ media }: { media: MediaInFlight }) {
  const [isDue, setIsDue] = useState(false);
  const shown = media.noted || isDue;
  useEffect(() => {
    if (shown) return;
    const timer = setTimeout(() => setIsDue(true), APPEARS_AFTER_MS);
    return () => clearTimeout(timer);
  }, [shown]);
  if (!shown) return null;

  const { ratio, count, kind, queued } = media;
  const { tiles, cols, width } = mediaFrameLayout(ratio, count, BOX, LEAST_WIDTH);
  const tileWidth = (width - GAP * (cols - 1)) / cols;
  const making = kind === 'image' ? t('正在生成图片') : t('正在生成视频');
  const caption = inOneLine(making, queued ? t('排队中') : '');
  return (
    <View style={styles.panel}>
      <View accessible accessibilityRole="text" aria-label={caption} style={[styles.frame, { width }]}>
        <View style={styles.tiles}>
          {Array.from({ length: tiles }, (_, index) => (
            <HalftoneTile
              key={index}
              width={tileWidth}
              height={tileWidth / ratio}
              seed={index * 1.618}
              queued={queued}
            />
          ))}
        </View>
        <View style={[styles.badge, styles.caption, { maxWidth: width - PERCENT_ROOM }]}>
          <Text variant="label" tone="accent" numberOfLines={3} style={styles.captionText}>
            {caption}
          </Text>
        </View>
        <ProgressPill startedAt={media.startedAt} expectedSeconds={media.expectedSeconds} />
      </View>
    </View>
  );
}

type HalftoneTileProps = { width: number; height: number; seed: number; queued: boolean };

function HalftoneTile({ width, height, seed, queued }: HalftoneTileProps) {
  const dots = halftoneField(width, height, seed, queued ? QUEUED_ENERGY : 1);
  return (
    <View style={[styles.tile, { width, height }]}>
      <Svg width="100%" height="100%" viewBox={`0 0 ${width} ${height}`} preserveAspectRatio="xMidYMid slice">
        <RadialGradient id="tint" cx="20%" cy="0%" fx="20%" fy="0%" r="130%">
          <Stop offset={0} stopColor={color.brand} stopOpacity={0.07} />
          <Stop offset={0.55} stopColor={color.brand} stopOpacity={0.03} />
          <Stop offset={1} stopColor={color.brand} stopOpacity={0} />
        </RadialGradient>
        <Rect width={width} height={height} fill="url(#tint)" />
        {dots.map(
          ({ fill, opacity, path }) => path && <Path key={fill + opacity} d={path} fill={fill} opacity={opacity} />,
        )}
      </Svg>
    </View>
  );
}

/** An estimate, which never falls: the site may correct the time that it expects. */
function ProgressPill({ startedAt, expectedSeconds }: Pick<MediaInFlight, 'startedAt' | 'expectedSeconds'>) {
  const [mountedAt] = useState(siteNow);
  const [percent, setPercent] = useState(() => mediaPercentAt({ startedAt, expectedSeconds }, mountedAt, mountedAt));
  useEffect(() => {
    const timer = setInterval(() => {
      const now = mediaPercentAt({ startedAt, expectedSeconds }, siteNow(), mountedAt);
      setPercent((shown) => Math.max(shown, now));
    }, 1000);
    return () => clearInterval(timer);
  }, [startedAt, expectedSeconds, mountedAt]);
  return (
    <View aria-hidden style={[styles.badge, styles.percent]}>
      <Text variant="label" tone="brand" style={styles.percentText}>
        {percent}%
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { paddingBottom: space.s },
  frame: { maxWidth: '100%' },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: GAP },
  tile: {
    overflow: 'hidden',
    borderRadius: radius.card,
    borderWidth: 1,
    borderColor: color.accentBorder,
    backgroundColor: color.surface,
  },
  badge: {
    position: 'absolute',
    bottom: space.m,
    justifyContent: 'center',
    minHeight: 22,
    paddingHorizontal: space.m,
    borderRadius: 11,
    borderWidth: 1,
    borderColor: color.accentBorder,
    backgroundColor: `${color.surface}DB`,
  },
  caption: { left: space.m },
  captionText: { fontWeight: '500' },
  percent: { right: space.m, alignItems: 'center', minWidth: 40 },
  percentText: { fontWeight: '600', fontVariant: ['tabular-nums'] },
});
