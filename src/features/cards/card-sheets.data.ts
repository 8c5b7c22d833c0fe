import { create } from 'zustand';
import type { BusinessCardDto, CardAction, DraftDto } from '@/contracts/cards';
import { onSignedOut } from '@/core/session/session';

/** What a card can open above the list, whose rows come and go: what is typed there must not go with a row. */
export type CardSheet =
  /** Changes a draft. */
  | { kind: 'edit'; draft: DraftDto }
  /** Asks for what an action needs. */
  | { kind: 'input'; card: BusinessCardDto; action: CardAction }
  /** Chooses the mailbox of an e-mail. */
  | { kind: 'sender'; draft: DraftDto };

export type CardSheetProps<Kind extends CardSheet['kind'] = CardSheet['kind']> = Extract<CardSheet, { kind: Kind }> & {
  visible: boolean;
  onClose: () => void;
};

type CardSheets = {
  /** Stays while it slides away. */
  sheet: CardSheet | null;
  visible: boolean;
  /** Counts up, as each opening begins anew. */
  opening: number;
};

export const useCardSheets = create<CardSheets>(() => ({ sheet: null, visible: false, opening: 0 }));

export const openCardSheet = (sheet: CardSheet): void =>
  useCardSheets.setState(({ opening }) => ({ sheet, visible: true, opening: opening + 1 }));

export const closeCardSheet = (): void => useCardSheets.setState({ visible: false });

onSignedOut(() => useCardSheets.setState({ sheet: null, visible: false }));
