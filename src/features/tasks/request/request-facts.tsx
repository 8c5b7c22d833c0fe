import { StyleSheet, View } from 'react-native';
import { TASK_PRIORITY_LABELS, type TaskRequestDto } from '@/contracts/tasks';
import { shortTime } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { space } from '@/ui';
import { Collapsible, DetailHead, Facts } from '@/ui/form';
import { requestRelation, requestStatusLabel, requestTone } from './request-rules';

type RequestProps = { request: TaskRequestDto; me: string | undefined };

/** Names a request, with its state and whose turn it is. */
export function RequestHead({ request, me }: RequestProps) {
  const { title, status, createdAt } = request;
  const relation = requestRelation(request, me);
  const label = requestStatusLabel(status);
  return (
    <DetailHead
      eyebrow={relation && t(relation.key, relation.params)}
      title={title}
      pills={label ? [{ key: 'status', label: t(label), tone: requestTone(status) }] : []}
      meta={shortTime(createdAt)}
    />
  );
}

type RequestFactsProps = {
  request: TaskRequestDto;
  /** Each part has a panel of its own, as in an object's sheet. */
  framed?: boolean;
};

/** What is asked for. */
export function RequestFacts({ request, framed = false }: RequestFactsProps) {
  const { plannedStartAt, plannedEndAt, description, completionCriteria } = request;
  const planned = plannedStartAt && plannedEndAt && `${shortTime(plannedStartAt)} → ${shortTime(plannedEndAt)}`;
  return (
    <>
      <Facts
        paired={!framed}
        items={[
          { key: 'initiator', label: t('发起人'), value: request.initiatorName },
          { key: 'assignee', label: t('负责人'), value: request.assigneeName },
          { key: 'planned', label: t('计划时间'), value: planned, isWide: true },
          { key: 'priority', label: t('优先级'), value: t(TASK_PRIORITY_LABELS[request.priority]) },
          {
            key: 'acceptance',
            label: t('是否验收'),
            value: request.requiresAcceptance ? t('需要发起人验收') : t('无需验收'),
          },
        ]}
      />
      {(description || completionCriteria) && (
        <View style={framed && styles.panels}>
          {description ? (
            <Collapsible defaultOpen framed={framed} title={t('任务说明')}>
              {description}
            </Collapsible>
          ) : null}
          {completionCriteria ? (
            <Collapsible framed={framed} title={t('完成标准')}>
              {completionCriteria}
            </Collapsible>
          ) : null}
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({ panels: { gap: space.l } });
