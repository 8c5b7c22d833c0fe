import { StyleSheet } from 'react-native';
import { useSession } from '@/core/session/session';
import { useWorkRealtime } from '@/features/work/refresh.data';
import { t } from '@/i18n/locale';
import { space, Text } from '@/ui';
import { Card } from '@/ui/form';
import { DetailPage } from '../detail-page';
import { requestPath, useTaskRequest } from '../tasks.data';
import { Thread } from '../thread';
import { RequestActions } from './request-actions';
import { RequestFacts, RequestHead } from './request-facts';
import { isRequestOver } from './request-rules';

export function TaskRequestDetail({ id }: { id: string }) {
  useWorkRealtime();
  const { data: session } = useSession();
  const me = session?.employeeId;
  return (
    <DetailPage
      path={requestPath(id)}
      query={useTaskRequest(id)}
      missing={t('该请求不存在或你无权查看')}
      failed={t('请求详情加载失败')}
    >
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
              record={requestPath(request.id)}
              open={!isRequestOver(request.status)}
              placeholder={t('补充说明或追问…')}
            />
          </Card>
        </>
      )}
    </DetailPage>
  );
}

const styles = StyleSheet.create({ card: { gap: space.l } });
