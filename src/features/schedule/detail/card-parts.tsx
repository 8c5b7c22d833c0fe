import type { BusinessCardDto, CardAction, CardField } from '@/contracts/cards';
import { endsSeries } from '@/features/cards/card-actions';
import { openCardSheet } from '@/features/cards/card-sheets.data';
import { cardFields, cardStatus, cardTitle } from '@/features/cards/card-texts';
import { useCardActions } from '@/features/cards/decisions.data';
import { mayCancel, variantOf } from '@/features/cards/live-card';
import { ActionButtons } from '@/features/work/card/card-frame';
import { tText } from '@/i18n/locale';

const isTime = ({ label }: CardField): boolean => label === '时间';

/** What an item's card says of it. */
export function cardParts({ title, statusLabel, statusTone, fields }: BusinessCardDto) {
  const tone = statusTone === 'cancelled' ? ('cancelled' as const) : ('progress' as const);
  const shown = cardFields(fields);
  return {
    title: cardTitle(title),
    status: { key: 'status', label: cardStatus(statusLabel), tone },
    time: shown.find((_, index) => isTime(fields[index]!))?.value,
    facts: shown.filter((_, index) => !isTime(fields[index]!)),
  };
}

type CardButtonsProps = {
  card: BusinessCardDto;
  actions: readonly CardAction[];
  compact: boolean;
  /** Opens what a button leads to. */
  onFollow: (href: string) => void;
};

/** What can be done with an item by its card. */
export function CardButtons({ card, actions, compact, onFollow }: CardButtonsProps) {
  const { underWay, run } = useCardActions(card);
  const press = async (action: CardAction) => {
    if (action.href) return onFollow(action.href);
    if (endsSeries(card, action.key)) return openCardSheet({ kind: 'input', card, action });
    if (action.tone !== 'danger' || (await mayCancel(action))) await run(action.key);
  };
  return (
    <ActionButtons
      compact={compact}
      running={underWay}
      actions={actions.map((action) => ({
        key: action.key,
        variant: variantOf(action),
        label: tText(action.label),
        onPress: () => void press(action),
      }))}
    />
  );
}
