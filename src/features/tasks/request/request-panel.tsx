import { router } from 'expo-router';
import type { TaskRequestDto } from '@/contracts/tasks';
import { useSession } from '@/core/session/session';
import { useObjectRefresh } from '@/features/work/detail/object-refresh.data';
import { PanelState } from '@/features/work/detail/panel-state';
import { t } from '@/i18n/locale';
import { Block } from '@/ui/form';
import { requestPath, taskKeys, useTaskRequest } from '../tasks.data';
import { Thread } from '../thread';
import { RequestActions } from './request-actions';
import { RequestFacts, RequestHead } from './request-facts';
import { isRequestOver } from './request-rules';

export function TaskRequestPanel({ id }: { id: string }) {
  useObjectRefresh('task_request', id, taskKeys.request(id));
  return (
    <PanelState
      path={requestPath(id)}
      query={useTaskRequest(id)}
      missing={t('该请求不存在或你无权查看')}
      failed={t('请求详情加载失败')}
    >
      {(request) => <RequestBody request={request} />}
    </PanelState>
  );
}

function RequestBody({ request }: { request: TaskRequestDto }) {
  const { data: session } = useSession();
  const me = session?.employeeId;
  return (
    <>
      <RequestHead request={request} me={me} />
      <RequestFacts framed request={request} />
      <RequestActions
        request={request}
        me={me}
        onOpenTask={(taskId) => router.setParams({ type: 'task', id: taskId })}
      />
      <Block title={t('沟通记录')}>
        <Thread
          items={request.communications}
          record={requestPath(request.id)}
          open={!isRequestOver(request.status)}
          placeholder={t('输入沟通内容')}
        />
      </Block>
    </>
  );
}
