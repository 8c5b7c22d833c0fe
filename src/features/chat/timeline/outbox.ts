import type { SendMessageInput } from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';
import { findSticker, stickerFallbackText } from '@/contracts/stickers';
import { highestSeq, isSurelyMine, OPTIMISTIC_PREFIX } from '@/features/messages/message-model';
import { isDetached, type MessageTimeline } from './message-timeline';

/** Sorts behind every message of the site. */
const FIRST_SEQ = Number.MAX_SAFE_INTEGER - 10_000;
/** How far the clocks of the device and the site may be apart. */
const CLOCK_SLACK_MS = 10 * 60 * 1000;
let count = 0;

function optimisticMessage(conversationId: string, myId: string | null, input: SendMessageInput): ChatMessageDto {
  const { sticker, attachments, quote } = input;
  const known = findSticker(sticker);
  count += 1;
  return {
    id: OPTIMISTIC_PREFIX + count,
    conversationId,
    seq: FIRST_SEQ + count,
    senderType: 'user',
    senderId: myId,
    senderName: null,
    kind: 'text',
    content: {
      text: known ? stickerFallbackText(known.sticker) : (input.text ?? '').trim(),
      ...(sticker && { sticker }),
      ...(attachments && { attachments }),
      ...(quote && { quote }),
    },
    generation: null,
    createdAt: new Date().toISOString(),
  };
}

export type Sending = {
  message: ChatMessageDto;
  /** The site's copy comes after this `seq`; 0 when the newest messages weren't known. */
  after: number;
  copyId: string | null;
};

function isCopy(stored: ChatMessageDto, { message, after }: Sending): boolean {
  const isNew = stored.seq > after && Date.parse(stored.createdAt) > Date.parse(message.createdAt) - CLOCK_SLACK_MS;
  return isNew && isSurelyMine(stored, message.senderId) && (stored.content.text ?? '') === message.content.text;
}

const standIns = new Map<string, string>();

/** Names a message's row. The site's copy takes over the row of what stood in for it, which thereby stays in place. */
export const rowKeyOf = ({ id }: Pick<ChatMessageDto, 'id'>): string => standIns.get(id) ?? id;

/** The messages on their way to the site, shown until the site's own copy arrives or the request has ended. */
export class Outbox {
  private sendings: Sending[] = [];
  /** The site's copies of what was sent, so that of two equal texts each finds its own. */
  private readonly copies = new Set<string>();

  constructor(private readonly conversationId: string) {}

  add(timeline: MessageTimeline, myId: string | null, input: SendMessageInput): Sending {
    const after = isDetached(timeline) ? 0 : highestSeq(timeline.messages);
    const sending = { message: optimisticMessage(this.conversationId, myId, input), after, copyId: null };
    this.sendings.push(sending);
    return sending;
  }

  /** Finds the site's copies of what is still on its way. */
  match(messages: readonly ChatMessageDto[]) {
    for (const sending of this.sendings) {
      if (sending.copyId) continue;
      const copy = messages.find((message) => isCopy(message, sending) && !this.copies.has(message.id));
      if (copy) this.claim(sending, copy.id);
    }
  }

  claim(sending: Sending, copyId: string) {
    // Only one message takes over the row: the first copy found may be the same words, sent from another device.
    if (!sending.copyId) standIns.set(copyId, sending.message.id);
    sending.copyId = copyId;
    this.copies.add(copyId);
  }

  remove(sending: Sending) {
    this.sendings = this.sendings.filter((other) => other !== sending);
  }

  /** What no copy stands for yet. */
  get shown(): ChatMessageDto[] {
    return this.sendings.filter(({ copyId }) => !copyId).map(({ message }) => message);
  }
}
