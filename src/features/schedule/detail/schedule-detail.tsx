import { useWorkRealtime } from '@/features/work/refresh.data';
import { t } from '@/i18n/locale';
import { Empty, ErrorState, Loading } from '@/ui';
import { useScheduleItem } from '../schedule.data';
import { ItemDetail } from './item-detail';

export function ScheduleDetail({ id }: { id: string }) {
  useWorkRealtime();
  const { item, missing, failed, refetch } = useScheduleItem(id);
  if (item) return <ItemDetail item={item} />;
  if (failed) return <ErrorState message={t('日程详情加载失败')} onRetry={() => void refetch()} />;
  return missing ? <Empty title={t('该日程不存在或你无权查看')} /> : <Loading />;
}
