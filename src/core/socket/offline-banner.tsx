import WifiIcon from '@expo/vector-icons/MaterialCommunityIcons';
import { StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { color, Text } from '@/ui';
import { useSocketStatus } from './socket-hooks';

/** The strip above a list or a chat that says that it may be out of date. */
export function OfflineBanner() {
  if (useSocketStatus() !== 'failed') return null;
  return (
    <View aria-live="polite" style={styles.strip}>
      <WifiIcon name="wifi-off" size={14} color={color.warning} />
      <Text variant="label" tone="warning">
        {t('网络不稳定，正在重连…')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    paddingVertical: 4,
    backgroundColor: color.warningBg,
  },
});
