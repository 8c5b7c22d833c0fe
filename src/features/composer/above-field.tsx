import { Children, type ReactNode, type RefObject } from 'react';
import { ScrollView, StyleSheet, type TextInput } from 'react-native';
import type { MentionCandidate } from '@/features/messages/mention-candidates';
import { AttachmentStrip } from './attachment-strip';
import { addPicked, goBack, insertMention, mentionOptions, mentionQueryOf, takeNext } from './composer-rules';
import { useDraft, useDrafts } from './drafts.data';
import { MentionList } from './mention-list';
import { QuoteBar } from './quote-bar';
import { BeforeBar, WaitingBar } from './words-bar';

type Field = RefObject<TextInput | null>;

/** Who could be meant by the at-sign at the end of the words. */
export function useMentions(draftKey: string, field: Field, mentionCandidates: readonly MentionCandidate[] = []) {
  const { text } = useDraft(draftKey);
  const patch = useDrafts((store) => store.patch);
  const wanted = mentionCandidates.length ? mentionQueryOf(text) : null;
  const mention = (candidate: MentionCandidate) => {
    patch(draftKey, (draft) => ({
      text: insertMention(draft.text, candidate),
      picked: addPicked(draft.picked, candidate),
    }));
    field.current?.focus();
  };
  return { options: mentionOptions(mentionCandidates, wanted), wanted, onPick: mention };
}

type AboveFieldProps = { draftKey: string; mentions: ReturnType<typeof useMentions> };

/** What goes along with the words. */
export function AboveField({ draftKey, mentions }: AboveFieldProps) {
  const { text, attachments, quote, before, waiting = [] } = useDraft(draftKey);
  const patch = useDrafts((store) => store.patch);
  return (
    <>
      <MentionList {...mentions} />
      <Bars>
        {waiting.length > 0 && <WaitingBar waiting={waiting} onPress={() => patch(draftKey, takeNext)} />}
        {before && before !== text && <BeforeBar before={before} onPress={() => patch(draftKey, goBack)} />}
        {quote && <QuoteBar quote={quote} onRemove={() => patch(draftKey, { quote: null })} />}
        {attachments.length > 0 && <AttachmentStrip draftKey={draftKey} attachments={attachments} />}
      </Bars>
    </>
  );
}

/** Where the keyboard leaves little room, the field and its buttons need that first. */
const Bars = ({ children }: { children: ReactNode }) =>
  Children.toArray(children).length > 0 && (
    <ScrollView keyboardShouldPersistTaps="always" style={styles.bars}>
      {children}
    </ScrollView>
  );

const styles = StyleSheet.create({ bars: { flexGrow: 0 } });
