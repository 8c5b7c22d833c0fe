import { LeftAbout } from '@/core/form/left-about';
import { LoadState, shownOf } from '@/core/query/load-state';
import { useLiveCard } from '@/features/cards/cards.data';
import { t } from '@/i18n/locale';
import { itemPath } from '../entry/schedule-body';
import { useScheduleItem } from '../schedule.data';
import { CardDetail } from './card-detail';
import { ItemDetail } from './item-detail';

export function ScheduleDetail({ id }: { id: string }) {
  const { item, missing, search } = useScheduleItem(id);
  // The calendar reaches a year in both directions; of what lies further off, the site still has a card.
  const card = useLiveCard({ type: 'schedule', id: missing ? id : null });
  if (item) return <ItemDetail item={item} />;
  const shown = shownOf(card);
  if (shown) return <CardDetail card={shown} />;
  const query = missing ? card : search;
  return (
    <>
      <LoadState query={query} missing={t('该日程不存在或你无权查看')} failed={t('日程详情加载失败')} />
      <LeftAbout path={itemPath({ id })} query={query} />
    </>
  );
}
