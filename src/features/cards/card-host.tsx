import type { ComponentType } from 'react';
import { ActionInputSheet } from './action-input-sheet';
import { useCardNews } from './card-news.data';
import { type CardSheet, type CardSheetProps, closeCardSheet, useCardSheets } from './card-sheets.data';
import { DraftEditSheet } from './edit/draft-edit-sheet';
import { SenderSheet } from './email/sender-sheet';

const SHEETS: { [Kind in CardSheet['kind']]: ComponentType<CardSheetProps<Kind>> } = {
  edit: DraftEditSheet,
  input: ActionInputSheet,
  sender: SenderSheet,
};

/** Keeps all cards current, whether a chat shows them or not, and shows what they open above the chat. */
export function CardHost() {
  useCardNews();
  const { sheet, visible, opening } = useCardSheets();
  if (!sheet) return null;
  const Sheet = SHEETS[sheet.kind] as ComponentType<CardSheet & { visible: boolean; onClose: () => void }>;
  return <Sheet key={opening} {...sheet} visible={visible} onClose={closeCardSheet} />;
}
