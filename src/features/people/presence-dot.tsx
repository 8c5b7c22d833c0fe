import { StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { color, radius } from '@/ui';

type PresenceDotProps = {
  online: boolean;
  /** Of the ground around it. */
  ground?: string;
  /** The face's corner. */
  side?: 'left' | 'right';
};

/** Stands at the lower corner of the face before it. */
export const PresenceDot = ({ online, ground = color.bg, side = 'right' }: PresenceDotProps) => (
  <View
    accessibilityLabel={online ? t('在线') : t('离线')}
    style={[styles.dot, { borderColor: ground, [side]: -1 }, online && styles.online]}
  />
);

const styles = StyleSheet.create({
  dot: {
    position: 'absolute',
    bottom: -1,
    width: 14,
    height: 14,
    borderRadius: radius.pill,
    borderWidth: 2,
    backgroundColor: color.borderStrong,
  },
  online: { backgroundColor: color.success },
});
