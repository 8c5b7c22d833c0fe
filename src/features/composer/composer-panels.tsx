import type { StickerRef } from '@/contracts/conversations';
import { AttachmentPanel } from './attachment-panel';
import { sendSticker } from './composer.data';
import type { ComposerPanel } from './composer-buttons';
import { StickerPanel } from './sticker-panel';

type ComposerPanelsProps = {
  open: ComposerPanel | null;
  draftKey: string;
  /** How many files the draft still takes. */
  room: number;
  takesStickers: boolean;
  onSendSticker?: (sticker: StickerRef) => Promise<unknown>;
  onClose: () => void;
  onOpenLibrary: () => void;
};

/** What opens below the field, in the place of the keyboard. */
export function ComposerPanels({ open, draftKey, takesStickers, onSendSticker, ...rest }: ComposerPanelsProps) {
  if (open === 'files') return <AttachmentPanel draftKey={draftKey} {...rest} />;
  if (open !== 'stickers' || !onSendSticker) return null;
  return (
    <StickerPanel disabled={!takesStickers} onPick={(sticker) => void sendSticker(draftKey, sticker, onSendSticker)} />
  );
}
