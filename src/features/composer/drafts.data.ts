import { create } from 'zustand';
import { onSignedOut } from '@/core/session/session';
import type { ComposerDraft, DraftAttachment } from './composer-rules';

/** What every conversation without a draft has. */
export const EMPTY_DRAFT: ComposerDraft = { text: '', attachments: [], quote: null, picked: [] };

type DraftStore = {
  /** By conversation id, or by what stands for a conversation that doesn't exist yet. */
  drafts: Record<string, ComposerDraft>;
  /** Tells what began before a sign-out that its draft belongs to nobody any more. */
  signOuts: number;
  patch: (key: string, change: Partial<ComposerDraft> | ((draft: ComposerDraft) => Partial<ComposerDraft>)) => void;
  /** Does nothing once the attachment is gone: uploads report late. */
  patchAttachment: (key: string, localId: string, change: Partial<DraftAttachment>) => void;
  clear: (key: string) => void;
};

export const useDrafts = create<DraftStore>((set) => ({
  drafts: {},
  signOuts: 0,
  patch: (key, change) =>
    set(({ drafts }) => {
      const draft = drafts[key] ?? EMPTY_DRAFT;
      return { drafts: { ...drafts, [key]: { ...draft, ...(typeof change === 'function' ? change(draft) : change) } } };
    }),
  patchAttachment: (key, localId, change) =>
    set((state) => {
      const draft = state.drafts[key];
      if (!draft?.attachments.some((one) => one.localId === localId)) return state;
      const attachments = draft.attachments.map((one) => (one.localId === localId ? { ...one, ...change } : one));
      return { drafts: { ...state.drafts, [key]: { ...draft, attachments } } };
    }),
  clear: (key) => set(({ drafts: { [key]: _, ...rest } }) => ({ drafts: rest })),
}));

onSignedOut(() => useDrafts.setState(({ signOuts }) => ({ drafts: {}, signOuts: signOuts + 1 })));

export const useDraft = (key: string): ComposerDraft => useDrafts(({ drafts }) => drafts[key] ?? EMPTY_DRAFT);

export const getDraft = (key: string): ComposerDraft => useDrafts.getState().drafts[key] ?? EMPTY_DRAFT;
