import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useDraft } from '@/features/composer/drafts.data';
import { t } from '@/i18n/locale';
import { Button, color, radius, space, Text } from '@/ui';
import { copyWords } from './message/message-actions.data';

type UnsentWordsProps = {
  draftKey: string;
  /** Stands there when nothing is left. */
  children?: ReactNode;
};

/** What somebody had written where nobody can write any more, so that it can be taken elsewhere. */
export function UnsentWords({ draftKey, children }: UnsentWordsProps) {
  const { text } = useDraft(draftKey);
  if (!text.trim()) return children;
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
