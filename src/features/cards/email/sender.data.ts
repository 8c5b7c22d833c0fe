import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import type { DraftDto } from '@/contracts/cards';
import { api } from '@/core/http/client';
import { fetchAnew } from '@/core/query/fetch-anew';
import { makeSo } from '@/core/write/make-so';
import { underWay, useUnderWay } from '@/core/write/under-way';
import { writeAndTell } from '@/core/write/write';
import { t } from '@/i18n/locale';
import { draftPath, draftQuery, readDraft } from '../cards.data';

const SWITCHING = 'switching';

/** Whether the draft is just getting another mailbox. */
export const useIsSwitching = ({ id }: DraftDto): boolean => useUnderWay(id) === SWITCHING;

async function switchSender(client: QueryClient, draft: DraftDto, accountId: string) {
  const address = draft.emailSender?.choices.find(({ id }) => id === accountId)?.address ?? '';
  // Sent meanwhile, it would leave from the old one.
  await underWay([draft.id], SWITCHING, async () => {
    const isSwitched = async () => (await readDraft(draft.id)).emailSender?.accountId === accountId;
    const write = makeSo(() => api.put(`${draftPath(draft.id)}/email-sender`, { accountId }), isSwitched);
    await writeAndTell(write, { done: t('改为从 {address} 发送', { address }) });
    await fetchAnew(client, { queryKey: draftQuery(draft.id).queryKey });
  });
}

/** Sends the draft from another mailbox; does nothing when it is the one in use. */
export function useSwitchSender(draft: DraftDto): (accountId: string) => void {
  const client = useQueryClient();
  return (accountId) => {
    if (accountId !== draft.emailSender?.accountId) void switchSender(client, draft, accountId);
  };
}
