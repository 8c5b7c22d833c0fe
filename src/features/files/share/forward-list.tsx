import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { SheetError } from '@/core/form/sheet-error';
import { useSheetTask } from '@/core/form/sheet-task';
import { useSession } from '@/core/session/session';
import { useConversations } from '@/features/conversations/conversations.data';
import { useDirectoryWith } from '@/features/people/members.data';
import { t } from '@/i18n/locale';
import { forwardFile } from './sending.data';
import { TargetList } from './target-list';
import { personTarget, type SendTarget } from './targets';

/** Hands a file to a colleague at a press. */
export function ForwardList({ fileId, onDone }: { fileId: string; onDone: () => void }) {
  const client = useQueryClient();
  const { data: session } = useSession();
  const { data: chats = [] } = useConversations();
  const { directory } = useDirectoryWith(chats.map(({ counterpart }) => counterpart?.id));
  const colleagues = directory.data?.filter(({ id }) => id !== session?.employeeId);
  const [chosenKey, setChosenKey] = useState<string | null>(null);
  const { busy, error, run } = useSheetTask({ failed: t('转发失败'), onClose: onDone });

  const forward = (target: SendTarget) => {
    if (busy || target.kind !== 'person') return;
    setChosenKey(target.key);
    void run(async () => {
      await forwardFile(client, fileId, target.employeeId);
      return { done: t('已转发给 {name}', { name: target.name }) };
    });
  };
  return (
    <>
      <TargetList
        targets={colleagues?.map((member) => personTarget(member))}
        query={directory}
        placeholder={t('搜索成员')}
        nobody={t('无匹配结果')}
        verb={t('转发给')}
        busyKey={busy ? chosenKey : null}
        onPick={forward}
      />
      <SheetError error={error} />
    </>
  );
}
