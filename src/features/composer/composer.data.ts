import { z } from 'zod';
import type { AttachmentRef, MessageMention, MessageQuote, PolishInput } from '@/contracts/conversations';
import type { StickerRef } from '@/contracts/stickers';
import { api, errorMessage } from '@/core/http/client';
import { writeAndTell } from '@/core/http/write';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { checkSend, mentionsToSend, restoreDraft } from './composer-rules';
import { EMPTY_DRAFT, getDraft, useDrafts } from './drafts.data';

export type SendMessage = (
  text: string,
  attachments: AttachmentRef[],
  mentions: MessageMention[],
  quote: MessageQuote | null,
) => Promise<unknown>;

/** Sends what was written. The draft is empty at once, and has it back when the sending fails. */
export async function sendDraft(key: string, attachmentOnly: boolean, send: SendMessage): Promise<void> {
  const { patch, clear, signOuts } = useDrafts.getState();
  const draft = getDraft(key);
  const check = checkSend(draft.text, draft.attachments, attachmentOnly);
  if (!check.ok) {
    if (check.error) toast(check.error, 'error');
    return;
  }
  patch(key, EMPTY_DRAFT);
  try {
    await send(check.text, check.attachments, mentionsToSend(check.text, draft.picked), draft.quote);
    const { text, attachments, quote } = getDraft(key);
    if (!text && !attachments.length && !quote) clear(key);
  } catch (error) {
    // Whoever signs in next must not find it.
    if (useDrafts.getState().signOuts === signOuts) patch(key, (since) => restoreDraft(draft, since));
    toast(errorMessage(error, t('发送失败，请重试')), 'error');
  }
}

export async function sendSticker(sticker: StickerRef, send: (sticker: StickerRef) => Promise<unknown>): Promise<void> {
  await writeAndTell(send(sticker), { failed: t('发送失败，请重试') });
}

/** An empty answer would take away what was written. */
const Polished = z.object({ text: z.string().min(1) });

/** Has the site write the text better. Whatever was typed or sent meanwhile counts more than its answer. */
export async function polishDraft(key: string): Promise<void> {
  const { text } = getDraft(key);
  try {
    const input: PolishInput = { text: text.trim() };
    const polished = Polished.parse(await api.post('/conversations/polish', input));
    if (getDraft(key).text === text) useDrafts.getState().patch(key, { text: polished.text });
  } catch (error) {
    toast(errorMessage(error, t('优化失败，已保留原文')), 'error');
  }
}
