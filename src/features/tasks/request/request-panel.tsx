import { router } from 'expo-router';
import { TASK_PRIORITY_LABELS, type TaskRequestDto } from '@/contracts/tasks';
import { useSession } from '@/core/session/session';
import { Block, Facts } from '@/features/work/detail/blocks';
import { DetailHead } from '@/features/work/detail/detail-head';
import { useObjectRefresh } from '@/features/work/detail/object-refresh.data';
import { PanelState } from '@/features/work/detail/panel-state';
import { shortTime } from '@/i18n/date-texts';
import { t } from '@/i18n/locale';
import { Collapsible } from '@/ui/form';
import { requestPath, taskKeys, useTaskRequest } from '../tasks.data';
import { Thread } from '../thread';
import { RequestActions } from './request-actions';
import { isRequestOver, REQUEST_TONES, requestRelation, requestStatusLabel } from './request-rules';

export function TaskRequestPanel({ id }: { id: string }) {
  useObjectRefresh('task_request', id, taskKeys.request(id));
  return (
    <PanelState query={useTaskRequest(id)} missing={t('该请求不存在或你无权查看')} failed={t('请求详情加载失败')}>
      {(request) => <RequestBody request={request} />}
    </PanelState>
  );
}

function RequestBody({ request }: { request: TaskRequestDto }) {
  const { data: session } = useSession();
  const me = session?.employeeId;
  const { status, plannedStartAt, plannedEndAt, description, completionCriteria } = request;
  const relation = requestRelation(request, me);
  const state = requestStatusLabel(status);
  const planned =
    plannedStartAt && plannedEndAt && [plannedStartAt, plannedEndAt].map((at) => shortTime(at)).join(' → ');
  return (
    <>
      <DetailHead
        eyebrow={relation && t(relation.key, relation.params)}
        title={request.title}
        pills={state ? [{ key: 'status', label: t(state), tone: REQUEST_TONES[status] ?? 'neutral' }] : []}
        meta={shortTime(request.createdAt)}
      />
      <Facts
        items={[
          { key: 'initiator', label: t('发起人'), value: request.initiatorName },
          { key: 'assignee', label: t('负责人'), value: request.assigneeName },
          { key: 'planned', label: t('计划时间'), value: planned || '—' },
          { key: 'priority', label: t('优先级'), value: t(TASK_PRIORITY_LABELS[request.priority]) },
          {
            key: 'acceptance',
            label: t('是否验收'),
            value: request.requiresAcceptance ? t('需要发起人验收') : t('无需验收'),
          },
        ]}
      />
      {description ? (
        <Collapsible framed defaultOpen title={t('任务说明')}>
          {description}
        </Collapsible>
      ) : null}
      {completionCriteria ? (
        <Collapsible framed title={t('完成标准')}>
          {completionCriteria}
        </Collapsible>
      ) : null}
      <RequestActions
        request={request}
        me={me}
        onOpenTask={(taskId) => router.setParams({ type: 'task', id: taskId })}
      />
      <Block title={t('沟通记录')}>
        <Thread
          items={request.communications}
          path={`${requestPath(request.id)}/communications`}
          open={!isRequestOver(status)}
          placeholder={t('输入沟通内容')}
        />
      </Block>
    </>
  );
}
