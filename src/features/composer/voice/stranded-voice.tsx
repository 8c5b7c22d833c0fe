import { useDictatedDraft } from './dictated-draft.data';
import { UnwrittenLine, VoiceLine } from './voice-line';

/** What was said into a draft that can't be sent any more: it can still be turned into words, to be taken elsewhere. */
export function StrandedVoice({ draftKey }: { draftKey: string }) {
  const { isActive, left, ...voice } = useDictatedDraft(draftKey);
  return isActive ? <VoiceLine {...voice} /> : left && <UnwrittenLine {...left} />;
}
