import { ScrollView, StyleSheet, View } from 'react-native';
import { useDraft } from '@/features/composer/drafts.data';
import { t } from '@/i18n/locale';
import { Button, color, radius, space, Text } from '@/ui';
import { copyWords } from './message/message-actions.data';

/** What somebody had written for a chat that is gone, so that it can be taken elsewhere. */
export function UnsentWords({ draftKey }: { draftKey: string }) {
  const { text } = useDraft(draftKey);
  if (!text.trim()) return null;
  return (
    <View style={styles.frame}>
      <View style={styles.head}>
        <Text variant="label" tone="tertiary" style={styles.fill}>
          {t('未发送的内容')}
        </Text>
        <Button compact variant="text" label={t('复制')} onPress={() => void copyWords(text)} />
      </View>
      <ScrollView>
        <Text selectable>{text}</Text>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: {
    maxHeight: 200,
    paddingLeft: space.l,
    paddingRight: space.xs,
    paddingBottom: space.l,
    borderRadius: radius.card,
    borderWidth: 1,
    borderColor: color.border,
    backgroundColor: color.surface,
  },
  head: { flexDirection: 'row', alignItems: 'center' },
  fill: { flex: 1 },
});
