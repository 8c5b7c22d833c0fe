import { StyleSheet, View } from 'react-native';
import type { ProjectDetail } from '@/contracts/spaces';
import { Markdown } from '@/features/rich-text/markdown';
import { t } from '@/i18n/locale';
import { Button, Text } from '@/ui';
import { Collapsible } from '@/ui/form';
import { askManager } from '../manager-requests.data';

type BriefProps = {
  detail: ProjectDetail;
  /** Whether the manager would answer. */
  isLive: boolean;
};

/** What a space is about, as its manager has understood it. */
export function Brief({ detail: { id, brief, description, status }, isLive }: BriefProps) {
  const ask = () => askManager(id, t('请根据我们目前聊到的内容整理一份项目简报，并指出还缺哪些信息。'));
  return (
    <Collapsible framed title={t('项目简报')}>
      {status === 'active' && (
        <Text variant="label" tone="tertiary">
          {isLive ? t('由项目经理 AI 维护，需求变化直接在对话里说') : t('启用项目经理 AI 后由它整理')}
        </Text>
      )}
      {brief ? (
        <Markdown text={brief} />
      ) : description ? (
        <View>
          <Text tone="secondary">{t('创建时填写的目标与范围：')}</Text>
          <Text>{description}</Text>
        </View>
      ) : (
        <Text tone="secondary">{t('还没有简报。')}</Text>
      )}
      {!brief && isLive && (
        <Button compact variant="secondary" label={t('请项目经理 AI 整理简报')} onPress={ask} style={styles.ask} />
      )}
    </Collapsible>
  );
}

const styles = StyleSheet.create({ ask: { alignSelf: 'flex-start' } });
