import { StyleSheet, View } from 'react-native';
import { color, statusInk } from '@/ui';

const FILLS = { progress: color.brand, completed: statusInk.completed, overdue: color.danger };

export type ProgressBarProps = { percent: number; tone?: keyof typeof FILLS };

export function ProgressBar({ percent, tone = 'progress' }: ProgressBarProps) {
  const filled = Math.min(100, Math.max(0, percent));
  return (
    <View
      role="progressbar"
      aria-valuemin={0}
      aria-valuemax={100}
      // Android crashes on a fraction here.
      aria-valuenow={Math.round(percent)}
      style={styles.track}
    >
      <View style={[styles.fill, { width: `${filled}%`, backgroundColor: FILLS[tone] }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  // Stands out from a white ground as from a grey one, so that one sees where the end would be.
  track: { height: 6, borderRadius: 3, overflow: 'hidden', backgroundColor: color.accentBorder },
  fill: { height: 6, borderRadius: 3 },
});
