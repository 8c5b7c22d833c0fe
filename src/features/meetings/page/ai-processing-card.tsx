import { ActivityIndicator, StyleSheet } from 'react-native';
import { t } from '@/i18n/locale';
import { color, space, Text } from '@/ui';
import { Card } from '@/ui/form';

/** Stands in for the minutes while the assistant writes them. */
export function AiProcessingCard({ step }: { step?: string | null }) {
  return (
    <Card style={styles.card}>
      <ActivityIndicator color={color.brand} />
      <Text variant="listTitle" style={styles.centred}>
        {t('AI 正在生成会议纪要…')}
      </Text>
      {step ? (
        <Text variant="value" tone="secondary" style={styles.centred}>
          {step}
        </Text>
      ) : null}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { alignItems: 'center', gap: space.l, padding: space.xxl },
  centred: { textAlign: 'center' },
});
