import type { SendMessageInput } from '@/contracts/conversations';
import type { ProjectDetail } from '@/contracts/spaces';
import { useSession } from '@/core/session/session';
import { StrandedDraft } from '@/features/chat/stranded-draft';
import { Composer } from '@/features/composer/composer';
import { sendPayload } from '@/features/composer/composer-rules';
import type { ComposerSeed } from '@/features/composer/composer-seed.data';
import { useProjectMembers } from '@/features/space-kit/spaces.data';
import { t } from '@/i18n/locale';
import { chatPlaceholder } from '../space-rules';

type SpaceComposerProps = {
  id: string;
  detail: ProjectDetail | undefined;
  /** Null while it isn't known. */
  conversationId: string | null;
  generating: string | null;
  seed: ComposerSeed | null;
  focusRequest: number;
  onSend: (input: SendMessageInput) => Promise<void>;
  onStop: () => void;
};

/** Where the words wait that somebody writes in a space, also before its conversation is known. */
export const draftKeyOf = (id: string, conversationId: string | null): string => conversationId ?? `project:${id}`;

/** Where one writes to the members of a space and their project manager AI. */
export function SpaceComposer({ id, detail, conversationId, onSend, ...rest }: SpaceComposerProps) {
  const { data: session } = useSession();
  const { data: members = [] } = useProjectMembers(id);
  const others = members.filter(({ employeeId }) => employeeId !== session?.employeeId);
  const takesInput = conversationId !== null && detail?.status === 'active';
  const draftKey = draftKeyOf(id, conversationId);
  const composer = (
    <Composer
      {...rest}
      draftKey={draftKey}
      name={detail?.name ?? ''}
      disabled={!takesInput}
      placeholder={t(detail ? chatPlaceholder(detail) : '输入消息...')}
      shortPlaceholder={detail?.status === 'active' ? t('给空间发消息') : undefined}
      mentionCandidates={others.map(({ employeeId, name, positionName }) => ({
        type: 'member',
        employeeId,
        name,
        positionName,
      }))}
      onSend={(...parts) => onSend(sendPayload(...parts))}
      onSendSticker={takesInput ? (sticker) => onSend({ sticker }) : undefined}
    />
  );
  return detail && detail.status !== 'active' ? (
    <StrandedDraft draftKey={draftKey}>{composer}</StrandedDraft>
  ) : (
    composer
  );
}
