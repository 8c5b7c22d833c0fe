import { z } from 'zod';
import type { AttachmentRef, MessageMention, MessageQuote, PolishInput } from '@/contracts/conversations';
import { errorMessage, request } from '@/core/http/client';
import { getRouteContext } from '@/core/links/route-context';
import { writeAndTell } from '@/core/write/write';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { type ComposerDraft, checkSend, EMPTY_DRAFT, mentionsToSend } from './composer-rules';
import { getDraft, keyOfSent, useDrafts } from './drafts.data';

export type SendMessage = (
  text: string,
  attachments: AttachmentRef[],
  mentions: MessageMention[],
  quote: MessageQuote | null,
) => Promise<unknown>;

/** Where a message was written, and what that is called. */
export type WrittenIn = { key: string; name: string };

/**
 * Sends what was written, which leaves its draft at once and comes back when the site doesn't take it. Files that
 * failed to upload stay, to be tried again.
 */
export async function sendDraft(place: WrittenIn, attachmentOnly: boolean, send: SendMessage): Promise<void> {
  const { key } = place;
  const { waiting, hasFailed: _, ...draft } = getDraft(key);
  const check = checkSend(draft, attachmentOnly);
  if (!check.ok) {
    if (check.error) toast(check.error, 'error');
    return;
  }
  const failed = draft.attachments.filter(({ status }) => status === 'failed');
  const sent = { ...draft, to: place.name, attachments: draft.attachments.filter((file) => !failed.includes(file)) };
  const mentions = mentionsToSend(check.text, draft.picked);
  await sendFrom(place, { sent, rest: { ...EMPTY_DRAFT, attachments: failed, waiting } }, () =>
    send(check.text, check.attachments, mentions, draft.quote),
  );
}

export const sendSticker = (place: WrittenIn, send: () => Promise<unknown>) =>
  sendFrom(place, { sent: { ...EMPTY_DRAFT }, rest: getDraft(place.key) }, send);

type Parts = { sent: ComposerDraft; rest: ComposerDraft };

async function sendFrom({ key, name }: WrittenIn, { sent, rest }: Parts, send: () => Promise<unknown>): Promise<void> {
  const drafts = useDrafts.getState();
  drafts.send(key, sent, rest);
  const isTaken = await send().then(
    () => true,
    (error) => {
      const place = keyOfSent(sent);
      if (place !== undefined) tellUnsent({ key: place, name }, error);
      return false;
    },
  );
  drafts.settle(sent, isTaken);
}

/** Whoever reads something else by now must hear what it was that failed, and where it is. */
function tellUnsent({ key, name }: WrittenIn, error: unknown) {
  const reason = errorMessage(error, t('发送失败，请重试'));
  const isThere = getRouteContext().conversationId === key;
  toast(isThere ? reason : [t('发给「{name}」的消息没有发出', { name }), reason].join(t('：')), 'error');
}

/** The assistant takes its time. */
const WRITING_MS = 120_000;

/** An empty answer would take away what was written. */
const Polished = z.object({ text: z.string().min(1) });

/** Has the site write the text better. Whatever was typed or sent meanwhile counts more than its answer. */
export async function polishDraft(key: string): Promise<void> {
  const draft = getDraft(key);
  const { text } = draft;
  const input: PolishInput = { text: text.trim() };
  const options = { timeoutMs: WRITING_MS };
  const answered = request('POST', '/conversations/polish', input, options).then((answer) => Polished.parse(answer));
  const written = await writeAndTell(answered, { failed: t('优化失败，已保留原文') });
  if (!written || getDraft(key).text !== text) return;
  const polished = written.answer.text;
  // Whoever has it polished twice still finds back to their own words.
  const before = text === draft.polished ? draft.before : text;
  useDrafts.getState().patch(key, { text: polished, polished, before });
}
