import { useEffect, useRef, useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { growsWithText, keepsFocus } from '@/platform/text-field';
import { color, font, HIT, MAX_FONT_SCALE, radius, space } from '@/ui';
import { type SendMessage, sendDraft } from './composer.data';
import { PolishButton, SendButton, StopButton } from './composer-buttons';
import {
  addPicked,
  canPressSend,
  insertMention,
  type MentionCandidate,
  mentionOptions,
  mentionQueryOf,
} from './composer-rules';
import { useDraft, useDrafts } from './drafts.data';
import { MentionList } from './mention-list';
import { QuoteBar } from './quote-bar';

const MAX_CHARS = 5000;
/** A screen that has just opened is still moving, and the keyboard would make it stutter. */
const FOCUS_AFTER_SEED = 350;

export type ComposerSeed = { text: string; nonce: number };

export type ComposerProps = {
  /** Under which key the unsent message is kept. */
  draftKey: string;
  placeholder: string;
  disabled?: boolean;
  /** An assistant is writing, which can be stopped. */
  generating?: boolean;
  /** Files may go without a text. */
  allowAttachmentOnly?: boolean;
  /** Left out where nobody can be mentioned. */
  mentionCandidates?: MentionCandidate[];
  /** Replaces the text, once for each nonce. */
  seed?: ComposerSeed | null;
  /** Every change to another number than 0 focuses the field. */
  focusRequest?: number;
  onSend: SendMessage;
  onStop: () => void;
};

export function Composer(props: ComposerProps) {
  const { draftKey, placeholder, disabled = false, generating = false, allowAttachmentOnly = false } = props;
  const { mentionCandidates = [], seed, focusRequest = 0, onSend, onStop } = props;
  const { text, attachments, quote } = useDraft(draftKey);
  const { patch } = useDrafts.getState();
  const field = useRef<TextInput>(null);
  const [focused, setFocused] = useState(false);
  const [sending, setSending] = useState(false);

  useSeed(draftKey, seed, () => field.current?.focus());
  useEffect(() => {
    if (focusRequest) field.current?.focus();
  }, [focusRequest]);

  const submit = async () => {
    setSending(true);
    await sendDraft(draftKey, allowAttachmentOnly, onSend);
    setSending(false);
  };
  const mention = (candidate: MentionCandidate) => {
    patch(draftKey, (draft) => ({
      text: insertMention(draft.text, candidate),
      picked: addPicked(draft.picked, candidate),
    }));
    field.current?.focus();
  };

  const open = focused || text !== '' || attachments.length > 0 || quote !== null;
  const canSend = !disabled && !sending && canPressSend(text, attachments, allowAttachmentOnly);
  return (
    <View {...keepsFocus} style={styles.frame}>
      <MentionList options={mentionOptions(mentionCandidates, mentionQueryOf(text))} onPick={mention} />
      {quote && <QuoteBar quote={quote} onRemove={() => patch(draftKey, { quote: null })} />}
      <View style={styles.row}>
        <TextInput
          ref={field}
          multiline
          maxLength={MAX_CHARS}
          editable={!disabled}
          value={text}
          onChangeText={(next) => patch(draftKey, { text: next })}
          onFocus={() => setFocused(true)}
          onBlur={() => setFocused(false)}
          placeholder={placeholder}
          placeholderTextColor={color.textTertiary}
          aria-label={placeholder}
          maxFontSizeMultiplier={MAX_FONT_SCALE}
          style={[styles.field, growsWithText]}
        />
      </View>
      {(open || generating) && (
        <View style={styles.tools}>
          <View style={styles.gap} />
          {open && <PolishButton draftKey={draftKey} disabled={disabled} />}
          {generating ? (
            <StopButton onPress={onStop} />
          ) : (
            <SendButton disabled={!canSend} onPress={() => void submit()} />
          )}
        </View>
      )}
    </View>
  );
}

/** Puts a given text into the draft, once for each nonce, and then begins to write. */
function useSeed(draftKey: string, seed: ComposerSeed | null | undefined, focus: () => void) {
  const applied = useRef<number | null>(null);
  const latestFocus = useRef(focus);
  useEffect(() => {
    if (!seed || seed.nonce === applied.current) return;
    applied.current = seed.nonce;
    useDrafts.getState().patch(draftKey, { text: seed.text });
    const timer = setTimeout(() => latestFocus.current(), FOCUS_AFTER_SEED);
    return () => clearTimeout(timer);
  }, [draftKey, seed]);
}

const styles = StyleSheet.create({
  frame: {
    overflow: 'hidden',
    borderRadius: radius.composer,
    borderWidth: 1,
    borderColor: color.border,
    backgroundColor: color.surface,
  },
  row: { flexDirection: 'row', alignItems: 'flex-end' },
  field: {
    flex: 1,
    minWidth: 0,
    minHeight: HIT,
    maxHeight: 120,
    paddingHorizontal: space.xl,
    paddingVertical: 11,
    fontFamily: font.family,
    fontSize: 15,
    lineHeight: 22,
    color: color.textPrimary,
    textAlignVertical: 'center',
    outlineWidth: 0,
  },
  tools: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: space.xs },
  gap: { flex: 1 },
});
