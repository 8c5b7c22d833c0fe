import { ownStorage } from '@/core/session/own-storage';
import {
  type ComposerDraft,
  type DraftAttachment,
  EMPTY_DRAFT,
  isEmpty,
  restoreDraft,
  withSeed,
} from './composer-rules';
import { type DraftStore, eachMessage, useDrafts, withUnsent } from './drafts.data';

type Drafts = Record<string, ComposerDraft>;

const stored = ownStorage<Drafts>('vl.drafts');

/** Everything that the site has not surely got. */
function unsent({ drafts, sent }: DraftStore): Drafts {
  const all = Object.keys({ ...drafts, ...sent }).map((key) => {
    const draft = withUnsent(sent[key], drafts[key]);
    return [key, eachMessage(draft, (one) => ({ ...one, attachments: one.attachments.map(asLeft) }))] as const;
  });
  return Object.fromEntries(all.filter(([, draft]) => !isEmpty(draft)));
}

/** Uploads end with the app: what one left behind can be tried again, as long as the device keeps the file. */
const asLeft = ({ uri, ...file }: DraftAttachment): DraftAttachment =>
  file.status === 'done' ? file : { ...file, uri, status: 'failed' };

// At every change: nothing runs any more when the system ends an app in the background.
useDrafts.subscribe((state) => stored.write(unsent(state)));

/** Brings back what somebody had written when the app ended. */
export async function restoreDrafts(employeeId: string): Promise<void> {
  const left = await stored.takeUp(employeeId);
  if (!left) return;
  useDrafts.setState(({ drafts }) => {
    const whole = Object.entries(left).map(([key, draft]) => [key, joined(draft, drafts[key] ?? EMPTY_DRAFT)] as const);
    return { drafts: { ...drafts, ...Object.fromEntries(whole) } };
  });
}

/** The link that started the app may have brought a text along, which stands there already. */
function joined(stored: ComposerDraft, since: ComposerDraft): ComposerDraft {
  // An older build knew fewer parts of a draft, and one that lacks any would fail whatever is written from now on.
  const left = { ...EMPTY_DRAFT, ...stored };
  const isText = !since.attachments.length && !since.quote;
  return isText ? { ...left, text: withSeed(left.text, since.text) } : restoreDraft([left], since);
}
