import { useEffect, useEffectEvent } from 'react';
import { create } from 'zustand';
import { onSignedOut } from '@/core/session/session';
import type { Found } from '@/features/conversations/sending/outbox.data';
import { type SentWords, withoutSent } from '@/features/conversations/sending/sent-words';
import { noteUnsentIn } from '@/features/conversations/sending/unsent-in.data';
import {
  type ComposerDraft,
  type DraftAttachment,
  EMPTY_DRAFT,
  isEmpty,
  messagesIn,
  restoreDraft,
} from './composer-rules';

type Drafts = Record<string, ComposerDraft>;

type Sent = {
  /** What has left its draft. */
  whole: ComposerDraft;
  /** What of it the site isn't known to have from an earlier try. */
  missing: ComposerDraft;
  /** Its files that couldn't go along, by their local ids: they wait in the draft. */
  left: readonly string[];
};

export type DraftStore = {
  /** By conversation id, or by what stands for a conversation that doesn't exist yet. */
  drafts: Drafts;
  /** What has left its draft for the site, in its order, as long as nobody knows whether it has to come back. */
  sent: Record<string, readonly Sent[]>;
  /** The latest conversation that has taken the place of what stood for it. */
  moved: { from: string; to: string } | null;
  patch: (key: string, change: Partial<ComposerDraft> | ((draft: ComposerDraft) => Partial<ComposerDraft>)) => void;
  /** Does nothing once the attachment is gone: uploads report late. */
  patchAttachment: (localId: string, change: Partial<DraftAttachment>) => void;
  clear: (key: string) => void;
  /** Gives all that was written, sent or not, to the conversation that has come of it. */
  move: (from: string, to: string) => void;
  /** Takes out of a draft what is sent, and leaves the rest of it. */
  send: (key: string, sent: ComposerDraft, rest: ComposerDraft) => void;
  /** Ends what `send` began: what the site has not taken comes back, together with what was sent right after it. */
  settle: (sent: ComposerDraft, isTaken: boolean) => void;
};

const without = <Entry>(entries: Record<string, Entry>, key: string): Record<string, Entry> => {
  const { [key]: _, ...rest } = entries;
  return rest;
};

/** Keeps nothing for a draft in which nothing stands, but for whom it named: words that were cut may be put in again. */
const withDraft = (drafts: Drafts, key: string, draft: ComposerDraft): Drafts => {
  if (!isEmpty(draft)) return { ...drafts, [key]: draft };
  const { picked } = draft;
  return picked.length ? { ...drafts, [key]: { ...EMPTY_DRAFT, picked } } : without(drafts, key);
};

/** The draft from which a message comes; after a sign-out it is nobody's any more. */
export const keyOfSent = (message: ComposerDraft, { sent } = useDrafts.getState()): string | undefined =>
  Object.keys(sent).find((key) => sent[key]!.some(({ whole }) => whole === message));

/** What was sent, each with the files that couldn't go along, together with what was written since. */
export function withUnsent(sent: readonly Sent[] = [], since = EMPTY_DRAFT): ComposerDraft {
  const filesOf = (message?: Sent) =>
    since.attachments.filter(({ localId }) => sent.find(({ left }) => left.includes(localId)) === message);
  const unsent = sent.map((one) => ({
    ...one.missing,
    attachments: [...one.missing.attachments, ...filesOf(one)],
  }));
  return restoreDraft(unsent, { ...since, attachments: filesOf() });
}

/** Changes each message of a draft, also those that wait. */
export const eachMessage = (draft: ComposerDraft, change: (one: ComposerDraft) => ComposerDraft): ComposerDraft => ({
  ...change(draft),
  ...(draft.waiting && { waiting: draft.waiting.map(change) }),
});

export const useDrafts = create<DraftStore>((set) => ({
  drafts: {},
  sent: {},
  moved: null,
  patch: (key, change) =>
    set(({ drafts }) => {
      const draft = drafts[key] ?? EMPTY_DRAFT;
      const next = { ...draft, ...(typeof change === 'function' ? change(draft) : change) };
      return { drafts: withDraft(drafts, key, next) };
    }),
  patchAttachment: (localId, change) =>
    set((state) => {
      const holds = ([, draft]: [string, ComposerDraft]) =>
        messagesIn(draft).some(({ attachments }) => attachments.some((one) => one.localId === localId));
      const [key, draft] = Object.entries(state.drafts).find(holds) ?? [];
      if (!key || !draft) return state;
      const changed = eachMessage(draft, (message) => ({
        ...message,
        attachments: message.attachments.map((one) => (one.localId === localId ? { ...one, ...change } : one)),
      }));
      return { drafts: { ...state.drafts, [key]: changed } };
    }),
  clear: (key) => set(({ drafts }) => ({ drafts: without(drafts, key) })),
  move: (from, to) =>
    set(({ drafts, sent }) => {
      const draft = restoreDraft([drafts[to] ?? EMPTY_DRAFT], drafts[from] ?? EMPTY_DRAFT);
      return {
        drafts: withDraft(without(drafts, from), to, draft),
        sent: { ...without(sent, from), [to]: [...(sent[to] ?? []), ...(sent[from] ?? [])] },
        moved: { from, to },
      };
    }),
  send: (key, sent, rest) =>
    set((state) => {
      // A sticker leaves the draft as it is.
      const left = isEmpty(sent) ? [] : rest.attachments.map(({ localId }) => localId);
      return {
        sent: { ...state.sent, [key]: [...(state.sent[key] ?? []), { whole: sent, missing: sent, left }] },
        drafts: withDraft(state.drafts, key, rest),
      };
    }),
  settle: (sent, isTaken) =>
    set((state) => {
      const key = keyOfSent(sent, state);
      if (key === undefined) return state;
      const all = state.sent[key]!;
      const failed = ({ missing, ...one }: Sent): Sent => ({ ...one, missing: { ...missing, hasFailed: true } });
      const left = all.flatMap((one) => (one.whole !== sent ? one : isTaken ? [] : failed(one)));
      if (left.some(({ missing }) => !missing.hasFailed)) return { sent: { ...state.sent, [key]: left } };
      const draft = withUnsent(left, state.drafts[key]);
      return { sent: without(state.sent, key), drafts: withDraft(state.drafts, key, draft) };
    }),
}));

onSignedOut(() => useDrafts.setState({ drafts: {}, sent: {} }));

useDrafts.subscribe(({ drafts }) => {
  const hasFailed = (key: string) => messagesIn(drafts[key]!).some((message) => message.hasFailed);
  noteUnsentIn(Object.keys(drafts).filter(hasFailed));
});

export const useDraft = (key: string): ComposerDraft => useDrafts(({ drafts }) => drafts[key] ?? EMPTY_DRAFT);

/** Calls the handler whenever somebody writes in a draft. */
export function useWritingIn(key: string, handler: () => void): void {
  const onWrite = useEffectEvent(handler);
  useEffect(
    () => useDrafts.subscribe((now, before) => now.drafts[key]?.text !== before.drafts[key]?.text && onWrite()),
    [key],
  );
}

export const getDraft = (key: string): ComposerDraft => useDrafts.getState().drafts[key] ?? EMPTY_DRAFT;

/** Takes out of a draft what the site has after all, unless somebody changed the words; they may be going out again. */
export function forgetSent({ conversationId: key, words }: Found): void {
  const { drafts, sent } = useDrafts.getState();
  const goesAgain = sent[key]?.find(({ missing }) => withoutWords(missing, words));
  const rest = withoutWords(getDraft(key), words);
  if (goesAgain) {
    // What has failed stays so, or the others would wait for it.
    const { hasFailed } = goesAgain.missing;
    const missing = { ...withoutWords(goesAgain.missing, words)!, hasFailed };
    const all = sent[key]!.map((one) => (one === goesAgain ? { ...one, missing } : one));
    useDrafts.setState({ sent: { ...sent, [key]: all } });
  } else if (rest) useDrafts.setState({ drafts: withDraft(drafts, key, rest) });
}

function withoutWords(draft: ComposerDraft, words: SentWords): ComposerDraft | null {
  const messages = messagesIn(draft);
  const message = messages.find((one) => withoutSent(one, words));
  if (!message) return null;
  const rest = { ...withoutSent(message, words)!, before: undefined, hasFailed: undefined };
  const quote = rest.quote?.refId === words.quote?.refId ? null : rest.quote;
  const [field = EMPTY_DRAFT, ...waiting] = messages.map((one) => (one === message ? { ...rest, quote } : one));
  return restoreDraft([], { ...field, waiting });
}

/** Knows it for sent in vain from now on. */
export const noteFailed = ({ conversationId, words }: Found): void =>
  useDrafts
    .getState()
    .patch(conversationId, (draft) =>
      eachMessage(draft, (one) => (withoutSent(one, words) ? { ...one, hasFailed: true } : one)),
    );

/** Whether what the site gave no answer to still waits to be sent again. */
export function isWaiting({ conversationId: key, words }: Found): boolean {
  const sent = useDrafts.getState().sent[key]?.map(({ missing }) => missing) ?? [];
  return [getDraft(key), ...sent].some((draft) => withoutWords(draft, words));
}
