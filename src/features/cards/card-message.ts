import { CARD_KIND_LABELS, CardMessageContent, cardKindOf, type DraftDto } from '@/contracts/cards';
import { lookupTable } from '@/contracts/lookup-table';
import type { ChatMessageDto } from '@/contracts/messages';
import { oncePer } from '@/core/once-per';
import { kindName } from '@/features/messages/kind-name';

/** What a message's card stands for: a draft that waits for its confirmation, or an object. */
export type CardPointer = { draftId: string | null; objectType: string | null; objectId: string | null };

/** The object whose card is shown as it is now. */
export type CardTarget = { type: string | null; id: string | null };

/** What a card says of itself when it is quoted. */
export type ShownCard = { title: string; status: string };

type Content = ChatMessageDto['content'];

/** Most messages have none, which is seen at once. */
export const skillCardOf = (content: Content): CardMessageContent['skillCard'] | null =>
  content.skillCard ? CardMessageContent.parse(content).skillCard : null;

/** Also a message with words can hold the card of a skill, which then takes their place. */
export const isCardMessage = ({ kind, content }: ChatMessageDto): boolean =>
  kind === 'card' || Boolean(skillCardOf(content));

export const cardContentOf = oncePer(({ content }: ChatMessageDto): CardPointer => {
  const { draftId = null, objectType = null, objectId = null, skillCard } = CardMessageContent.parse(content);
  return skillCard ? { draftId: null, ...skillCard } : { draftId, objectType, objectId };
});

/** A draft is followed by the object that it made or concerns. */
export const liveTargetOf = (draft: DraftDto | undefined, { objectType, objectId }: CardPointer): CardTarget =>
  draft?.objectId ? { type: draft.objectType, id: draft.objectId } : { type: objectType, id: objectId };

/** These are done once they are confirmed, and nothing of them remains to be shown. */
const NO_LIVE_CARD_TYPES = ['relay', 'delegation', 'email'];

export const hasLiveCard = ({ type, id }: CardTarget): boolean =>
  Boolean(type && id) && !NO_LIVE_CARD_TYPES.includes(type!);

const KIND_LABELS = lookupTable<string>(CARD_KIND_LABELS);

/** What a card is about, as the reader calls it. */
export const cardKindLabel = (card: Parameters<typeof cardKindOf>[0]): string =>
  kindName(KIND_LABELS[cardKindOf(card)] ?? '业务卡');
