import { useState } from 'react';
import type { ChatMessageDto } from '@/contracts/messages';
import { copyWords } from '@/core/copy-words';
import { useDrafts } from '@/features/composer/drafts.data';
import { canRegenerate } from '@/features/messages/message-model';
import { t } from '@/i18n/locale';
import { tapFeedback } from '@/platform/haptics';
import type { SheetOption } from '@/ui';
import type { MessageActionSet } from './body-rules';

type Action = keyof MessageActionSet;

const LABELS: Record<Action, string> = { copy: '复制', quote: '引用', retry: '重试' };
const ACTIONS: Action[] = ['copy', 'quote', 'retry'];

type Target = { message: ChatMessageDto; actions: MessageActionSet };

/** The sheet that a long press on a message opens. A quote goes into the draft of the given key. */
export function useMessageActions(draftKey: string, regenerate: (messageId: string) => void) {
  const [target, setTarget] = useState<Target | null>(null);
  // The target outlives the visible sheet, which still shows its options while it slides away.
  const [visible, setVisible] = useState(false);
  const offered = ACTIONS.filter((action) => target?.actions[action]);
  const options: SheetOption<Action>[] = offered.map((value) => ({ value, label: t(LABELS[value]) }));

  const onSelect = (action: Action) => {
    if (!target) return;
    const { message, actions } = target;
    if (action === 'copy' && actions.copy) void copyWords(actions.copy);
    if (action === 'quote' && actions.quote) useDrafts.getState().patch(draftKey, { quote: actions.quote });
    if (action === 'retry') regenerate(message.id);
  };

  return {
    onActions: (message: ChatMessageDto, actions: MessageActionSet) => {
      tapFeedback();
      setTarget({ message, actions });
      setVisible(true);
    },
    sheet: { visible, onClose: () => setVisible(false), options, onSelect },
  };
}

const NONE: ReadonlySet<string> = new Set();

/** The reply that may be asked for again; none while one is being written, nor among people. */
export function useRetryIds(
  messages: readonly ChatMessageDto[],
  canRetry: boolean,
  myId: string | null,
): ReadonlySet<string> {
  const last = canRetry ? messages.findLastIndex(({ kind }) => kind === 'text') : -1;
  const id = canRegenerate(messages, last, myId) ? messages[last]!.id : null;
  return id === null ? NONE : new Set([id]);
}
