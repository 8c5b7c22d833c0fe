import type { BusinessCardDto, CardAction } from '@/contracts/cards';
import { cardFields, cardStatus, cardTitle } from '@/features/cards/card-texts';
import { useCardActions } from '@/features/cards/decisions.data';
import { mayCancel, variantOf } from '@/features/cards/live-card';
import { kindName } from '@/features/messages/kind-name';
import { openCardHref } from '@/features/work/openers.data';
import { tText } from '@/i18n/locale';
import { Button } from '@/ui';
import { DetailCard } from './detail-card';

/** An item that is in nobody's reach but that of the site, which tells of it as on a card. */
export function CardDetail({ card }: { card: BusinessCardDto }) {
  const { underWay, run } = useCardActions(card);
  const time = card.fields.find(({ label }) => label === '时间');
  const press = async (action: CardAction) => {
    if (action.href) return openCardHref(action.href);
    if (action.tone !== 'danger' || (await mayCancel(action))) await run(action.key);
  };
  return (
    <DetailCard
      eyebrow={kindName('普通日程')}
      title={cardTitle(card.title)}
      pills={[
        { label: cardStatus(card.statusLabel), tone: card.statusTone === 'cancelled' ? 'cancelled' : 'progress' },
      ]}
      times={time ? [time.value] : []}
      facts={cardFields(card.fields.filter((field) => field !== time))}
      actions={card.actions.map((action) => (
        <Button
          key={action.key}
          variant={variantOf(action)}
          label={tText(action.label)}
          loading={underWay === action.key}
          disabled={underWay !== undefined}
          onPress={() => void press(action)}
        />
      ))}
    />
  );
}
