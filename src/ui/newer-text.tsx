import { ScrollView, StyleSheet, View } from 'react-native';
import { t } from '@/i18n/locale';
import { Text } from './text';
import { space } from './tokens';

/** What somebody else has put where one is writing: to be seen before one's own words take its place. */
export const NewerText = ({ text }: { text: string }) => (
  <View aria-live="polite" style={styles.newer}>
    <Text variant="label" tone="danger">
      {t('内容已被其他人修改，请查看最新内容后重试')}
    </Text>
    <ScrollView nestedScrollEnabled>
      <Text selectable>{text || t('未设置')}</Text>
    </ScrollView>
  </View>
);

const styles = StyleSheet.create({ newer: { flexShrink: 1, maxHeight: 140, gap: space.xs } });
