import { StyleSheet } from 'react-native';
import type { BusinessCardDto, CardAction } from '@/contracts/cards';
import { StrandedText } from '@/core/form/stranded-text';
import { openAppTask, openDetail } from '@/core/links/navigation';
import { ActionButtons, ActionRow, CardFacts, CardFrame, CardThread, NoteChip } from '@/features/work/card/card-frame';
import { timesText } from '@/features/work/days/written-times';
import { openCardHref } from '@/features/work/openers.data';
import { t, tOf, tText } from '@/i18n/locale';
import { Button, type ButtonProps, confirmAsync, inOneLine, space } from '@/ui';
import { cardActionKind, endsSeries, hostFeedbackPending, reasonPlaces, threadIsServerText } from './card-actions';
import { cardKindLabel, type ShownCard } from './card-message';
import { openCardSheet, useCardSheets } from './card-sheets.data';
import { cancelQuestion, cardFields, cardStatus, cardTitle } from './card-texts';
import { useCardActions } from './decisions.data';

type LiveCardProps = {
  card: BusinessCardDto;
  /** The message with the card: what opens from it can lead back there. */
  place: { messageId: string; conversationId: string };
  onQuote: (shown: ShownCard) => void;
};

/** An object as it is now, with what the reader may do about it. */
export function LiveCard({ card, place, onQuote }: LiveCardProps) {
  const { objectType, objectId, actions, fields } = card;
  const work = useCardActions(card);
  const title = cardTitle(card.title);
  const status = cardStatus(card.statusLabel, objectType);
  const answers = actions.some(({ key }) => cardActionKind(objectType, key) === 'note_answer');
  const note = card.note ? tText(card.note) : answers && work.answerError;
  const hasFeedback = objectId !== null && hostFeedbackPending(card);
  const hasThread = Boolean(card.thread?.items.length);
  const from = { ...place, from: place.conversationId };

  const press = async (action: CardAction) => {
    const kind = cardActionKind(objectType, action.key);
    if (kind === 'open_app_task') return objectId && openAppTask(objectId);
    if (kind === 'note_answer') return work.ask(action.key);
    if (action.href) return openCardHref(action.href, from);
    if (action.needsInput || endsSeries(card, action.key)) return openCardSheet({ kind: 'input', card, action });
    if (objectType === 'schedule' && action.key === 'cancel' && !(await mayCancel(action))) return;
    return work.run(action.key);
  };

  return (
    <>
      <CardFrame
        typeLabel={cardKindLabel(card)}
        status={status}
        title={title}
        onLongPress={() => onQuote({ title, status })}
        actions={
          (actions.length > 0 || hasFeedback || note) && (
            <ActionRow>
              {note && <NoteChip>{note}</NoteChip>}
              {hasFeedback && (
                <Button
                  compact
                  label={t('回复反馈')}
                  onPress={() => openDetail('meeting', objectId, { ...from, focus: 'feedback' })}
                />
              )}
              <ActionButtons
                running={work.underWay}
                actions={actions.map((action) => ({
                  key: action.key,
                  variant: variantOf(action),
                  label: tOf(objectType, action.label),
                  onPress: () => void press(action),
                }))}
              />
            </ActionRow>
          )
        }
      >
        {(fields.length > 0 || hasThread) && (
          <>
            <CardFacts fields={cardFields(fields, objectType)} />
            {hasThread && <Thread card={card} />}
          </>
        )}
      </CardFrame>
      {actions.every(({ needsInput }) => !needsInput) && <LeftReason card={card} />}
    </>
  );
}

/** What somebody was writing about the object when that came to an end elsewhere. */
function LeftReason({ card }: { card: BusinessCardDto }) {
  const isWriting = useCardSheets(({ sheet, visible }) => visible && sheet?.kind === 'input');
  return isWriting ? null : <StrandedText at={reasonPlaces(card)} record={card} style={styles.reason} />;
}

export function variantOf({ href, tone }: CardAction): ButtonProps['variant'] {
  if (href || tone === 'default') return 'secondary';
  return tone;
}

/** Asks before an entry of one's own leaves the calendar. */
export const mayCancel = ({ label }: CardAction): Promise<boolean> =>
  confirmAsync({
    title: tText(label),
    message: cancelQuestion(),
    cancel: t('返回'),
    confirm: tText(label),
    destructive: true,
  });

function Thread({ card }: { card: BusinessCardDto }) {
  const { title, items } = card.thread!;
  const isServerText = threadIsServerText(card);
  const shown = items.map(({ actor, time, text }, index) => ({
    key: String(index),
    meta: inOneLine(actor, timesText(time)),
    text: isServerText ? tText(text) : text,
  }));
  return <CardThread title={tText(title)} items={shown} />;
}

const styles = StyleSheet.create({ reason: { marginTop: space.m } });
