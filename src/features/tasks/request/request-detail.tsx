import { StyleSheet, View } from 'react-native';
import { TASK_PRIORITY_LABELS, type TaskRequestDto } from '@/contracts/tasks';
import { useSession } from '@/core/session/session';
import { useWorkRealtime } from '@/features/work/refresh.data';
import { shortTime } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { Pill, space, Text } from '@/ui';
import { Card, Collapsible, Fact } from '@/ui/form';
import { DetailPage } from '../detail-page';
import { requestPath, useTaskRequest } from '../tasks.data';
import { Thread } from '../thread';
import { RequestActions } from './request-actions';
import { isRequestOver, REQUEST_TONES, requestRelation, requestStatusLabel } from './request-rules';

export function TaskRequestDetail({ id }: { id: string }) {
  useWorkRealtime();
  const { data: session } = useSession();
  const me = session?.employeeId;
  return (
    <DetailPage query={useTaskRequest(id)} missing={t('该请求不存在或你无权查看')} failed={t('请求详情加载失败')}>
      {(request) => (
        <>
          <Card style={styles.card}>
            <RequestHead request={request} me={me} />
            <RequestFacts request={request} />
            <RequestActions request={request} me={me} />
          </Card>
          <Card style={styles.card}>
            <Text variant="listTitle" role="heading">
              {t('沟通记录')}
            </Text>
            <Thread
              items={request.communications}
              path={`${requestPath(request.id)}/communications`}
              open={!isRequestOver(request.status)}
              placeholder={t('补充说明或追问…')}
            />
          </Card>
        </>
      )}
    </DetailPage>
  );
}

function RequestHead({ request, me }: { request: TaskRequestDto; me: string | undefined }) {
  const { title, status, createdAt } = request;
  const relation = requestRelation(request, me);
  const label = requestStatusLabel(status);
  return (
    <View style={styles.head}>
      {relation && (
        <Text variant="label" tone="tertiary">
          {t(relation.key, relation.params)}
        </Text>
      )}
      <Text variant="dialogTitle" role="heading" selectable>
        {title}
      </Text>
      <View style={styles.state}>
        {label ? <Pill label={t(label)} tone={REQUEST_TONES[status]} /> : null}
        <Text variant="label" tone="tertiary">
          {shortTime(createdAt)}
        </Text>
      </View>
    </View>
  );
}

function RequestFacts({ request }: { request: TaskRequestDto }) {
  const { plannedStartAt, plannedEndAt, description, completionCriteria } = request;
  const planned =
    plannedStartAt && plannedEndAt && [plannedStartAt, plannedEndAt].map((at) => shortTime(at)).join(' → ');
  return (
    <>
      <View style={styles.pairs}>
        <Fact label={t('发起人')} value={request.initiatorName} />
        <Fact label={t('负责人')} value={request.assigneeName} />
        <Fact label={t('计划时间')} value={planned} style={styles.wide} />
        <Fact label={t('优先级')} value={t(TASK_PRIORITY_LABELS[request.priority])} />
        <Fact label={t('是否验收')} value={request.requiresAcceptance ? t('需要发起人验收') : t('无需验收')} />
      </View>
      {(description || completionCriteria) && (
        <View>
          {description ? (
            <Collapsible title={t('任务说明')} defaultOpen>
              {description}
            </Collapsible>
          ) : null}
          {completionCriteria ? <Collapsible title={t('完成标准')}>{completionCriteria}</Collapsible> : null}
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  card: { gap: space.l },
  head: { gap: space.s },
  state: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  wide: { minWidth: '100%' },
  pairs: { flexDirection: 'row', flexWrap: 'wrap', gap: space.l },
});
