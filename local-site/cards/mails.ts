import { type CardField, type DraftDto, EMAIL_CARD_FIELDS } from '@/contracts/cards';
import { sampleId } from '../company';
import type { Person } from '../enterprise';
import { Problem } from '../http';
import { now } from '../moments';
import { timeText } from './kinds';

const FIELD = EMAIL_CARD_FIELDS;

export type Mail = { to: string; subject: string; body: string; accountId: string; failure?: string; sentAt?: string };

/** A person sends as herself or for the department. */
const mailboxesOf = ({ id, email, department }: Person) => [
  { id: sampleId('mailbox', id), address: email },
  { id: sampleId('mailbox', department), label: department, address: 'team@example.com' },
];

export const defaultMailbox = (me: Person): string => mailboxesOf(me)[0]!.id;

export function senderOf(me: Person, { accountId }: Mail): NonNullable<DraftDto['emailSender']> {
  const choices = mailboxesOf(me);
  return { accountId, address: choices.find(({ id }) => id === accountId)?.address ?? '', choices };
}

export function mailFields(me: Person, mail: Mail): CardField[] {
  const { to, subject, body, failure, sentAt } = mail;
  return [
    { label: FIELD.from, value: senderOf(me, mail).address },
    { label: FIELD.to, value: to },
    { label: FIELD.subject, value: subject },
    { label: FIELD.body, value: body },
    ...(failure ? [{ label: FIELD.lastFailure, value: `发送失败：${failure}` }] : []),
    ...(sentAt ? [{ label: FIELD.sentAt, value: timeText(sentAt) }] : []),
  ];
}

/** Posts mails, as slowly and as badly as it is told to. */
export class MailServer {
  takesMs = 800;
  /** Why the next mail is refused. */
  refusal: string | null = null;

  async send(mail: Mail): Promise<void> {
    await new Promise((done) => setTimeout(done, this.takesMs));
    const { refusal } = this;
    this.refusal = null;
    mail.failure = refusal ?? undefined;
    if (refusal) throw new Problem(502, 'MAIL_REFUSED', `发送失败：${refusal}`);
    mail.sentAt = now();
  }
}
