import type { StickerRef } from '@/contracts/conversations';
import { AttachmentPanel } from './attachment-panel';
import type { ComposerPanel } from './composer-buttons';
import { StickerPanel } from './sticker-panel';

type ComposerPanelsProps = {
  open: ComposerPanel | null;
  draftKey: string;
  /** How many files the draft still takes. */
  room: number;
  takesStickers: boolean;
  onSticker?: (sticker: StickerRef) => void;
  onClose: () => void;
  onOpenLibrary: () => void;
};

/** What opens below the field, in the place of the keyboard. */
export function ComposerPanels({ open, draftKey, takesStickers, onSticker, ...rest }: ComposerPanelsProps) {
  if (open === 'files') return <AttachmentPanel draftKey={draftKey} {...rest} />;
  return open === 'stickers' && onSticker ? <StickerPanel disabled={!takesStickers} onPick={onSticker} /> : null;
}
