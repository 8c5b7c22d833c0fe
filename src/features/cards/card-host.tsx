import { ActionInputSheet } from './action-input-sheet';
import { useCardNews } from './card-news.data';
import { type CardSheetProps, closeCardSheet, useCardSheets } from './card-sheets.data';
import { DraftEditSheet } from './edit/draft-edit-sheet';
import { SenderSheet } from './email/sender-sheet';

/** Keeps all cards current, whether a chat shows them or not, and shows what they open above the chat. */
export function CardHost() {
  useCardNews();
  const { sheet, visible, opening } = useCardSheets();
  return sheet && <CardSheet key={opening} {...sheet} visible={visible} onClose={closeCardSheet} />;
}

/** Names each sheet where it is drawn: in a table they would all be made ready at the start of the app. */
function CardSheet(props: CardSheetProps) {
  if (props.kind === 'edit') return <DraftEditSheet {...props} />;
  return props.kind === 'input' ? <ActionInputSheet {...props} /> : <SenderSheet {...props} />;
}
