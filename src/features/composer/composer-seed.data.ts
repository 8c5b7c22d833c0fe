import { type RefObject, useEffect, useRef } from 'react';
import type { TextInput } from 'react-native';
import { withSeed } from './composer-rules';
import { useDrafts } from './drafts.data';

/** A screen that has just opened is still moving, and the keyboard would make it stutter. */
const FOCUS_AFTER_SEED = 350;

export type ComposerSeed = { text: string; nonce: number };
type Field = RefObject<TextInput | null>;

/** Puts a given text into the draft, once for each nonce, and then begins to write. */
export function useSeed(draftKey: string, seed: ComposerSeed | null | undefined, field: Field) {
  const applied = useRef<number | null>(null);
  useEffect(() => {
    if (!seed || seed.nonce === applied.current) return;
    applied.current = seed.nonce;
    useDrafts.getState().patch(draftKey, ({ text }) => ({ text: withSeed(text, seed.text) }));
    const timer = setTimeout(() => field.current?.focus(), FOCUS_AFTER_SEED);
    return () => clearTimeout(timer);
  }, [draftKey, seed, field]);
}

/** Begins to write at every request but the first 0. */
export function useFocusRequest(request: number, field: Field) {
  useEffect(() => {
    if (request) field.current?.focus();
  }, [request, field]);
}
