import type { BusinessCardDto } from '@/contracts/cards';
import { kindName } from '@/features/messages/kind-name';
import { openCardHref } from '@/features/work/openers.data';
import { CardButtons, cardParts } from './card-parts';
import { DetailCard } from './detail-card';

/** An item that is in nobody's reach but that of the site, which tells of it as on a card. */
export function CardDetail({ card }: { card: BusinessCardDto }) {
  const { title, status, time, facts } = cardParts(card);
  return (
    <DetailCard
      eyebrow={kindName('普通日程')}
      title={title}
      pills={[status]}
      times={time ? [time] : []}
      facts={facts}
      actions={<CardButtons compact={false} card={card} actions={card.actions} onFollow={openCardHref} />}
    />
  );
}
