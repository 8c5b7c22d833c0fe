import { isMissing } from '@/core/http/failures';
import { useLiveCard } from '@/features/cards/cards.data';
import { t } from '@/i18n/locale';
import { Empty, ErrorState, Loading } from '@/ui';
import { useScheduleItem } from '../schedule.data';
import { CardDetail } from './card-detail';
import { ItemDetail } from './item-detail';

export function ScheduleDetail({ id }: { id: string }) {
  const { item, missing, failed, refetch } = useScheduleItem(id);
  // The calendar reaches a year in both directions; of what lies further off, the site still has a card.
  const card = useLiveCard({ type: 'schedule', id: missing ? id : null });
  if (item) return <ItemDetail item={item} />;
  if (isMissing(card.error)) return <Empty title={t('该日程不存在或你无权查看')} />;
  if (card.data) return <CardDetail card={card.data} />;
  if (!failed && !card.isError) return <Loading />;
  const retry = () => void (failed ? refetch() : card.refetch());
  return <ErrorState message={t('日程详情加载失败')} onRetry={retry} />;
}
