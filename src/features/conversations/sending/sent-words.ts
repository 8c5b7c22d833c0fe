import type { MessageQuote } from '@/contracts/conversations';

type Written = { text?: string; attachments?: readonly { fileRecordId?: string }[] };
/** What a message took along. */
export type SentWords = Written & { quote?: MessageQuote | null };

/** What is left when the first of it was sent before; null when nobody can tell, since other words stand there now. */
export function withoutSent<Now extends Written>(written: Now, sent: Written): Now | null {
  const { text = '', attachments = [] } = written;
  const files = new Set(sent.attachments?.map(({ fileRecordId }) => fileRecordId));
  const others = attachments.filter(({ fileRecordId }) => !files.has(fileRecordId));
  if (!sent.text) return others.length < attachments.length ? { ...written, attachments: others } : null;
  const rest = text.trimStart().slice(sent.text.length);
  const isThere = text.trimStart().startsWith(sent.text) && /^\s*(\n|$)/.test(rest);
  return isThere ? { ...written, text: rest.trimStart(), attachments: others } : null;
}
