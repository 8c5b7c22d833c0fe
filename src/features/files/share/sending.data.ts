import type { QueryClient } from '@tanstack/react-query';
import type { AttachmentRef } from '@/contracts/conversations';
import type { ChatMessageDto } from '@/contracts/messages';
import { api } from '@/core/http/client';
import { sessionNow, useSession } from '@/core/session/session';
import { isDatedSince } from '@/core/site/site-clock';
import { lostTryOf, makeOnce } from '@/core/write/make-once';
import { SAME_FOR_MS } from '@/core/write/write-once';
import {
  openDirectConversation,
  refreshConversations,
  useConversations,
} from '@/features/conversations/conversations.data';
import { fetchPage } from '@/features/conversations/message-pages.data';
import { outbox } from '@/features/conversations/sending/own-outbox.data';
import { attachmentsOf } from '@/features/messages/message-model';
import { pickableMembers, useDirectoryWith } from '@/features/people/members.data';
import { fileBase } from '../file-rules';
import { messageBodies, type SendTarget, sendTargets } from './targets';

/** To whom files can go, all or those of one kind, once that is known, and what it is waited for with. */
export function useSendTargets(kind?: SendTarget['kind']) {
  const { data: session } = useSession();
  const chats = useConversations();
  const { directory } = useDirectoryWith(chats.data?.map(({ counterpart }) => counterpart?.id) ?? []);
  // Either list is worth showing without the other.
  const all = sendTargets(chats.data ?? [], pickableMembers(directory.data, session?.employeeId));
  const targets = kind ? all.filter((target) => target.kind === kind) : all;
  const isSettled = !chats.isPending && !directory.isPending;
  const isKnown = targets.length > 0 || (isSettled && !chats.isError && !directory.isError);
  return { targets: isKnown ? targets : undefined, query: [chats, directory] };
}

/** Lets the site hand a file to a colleague. */
export async function forwardFile(client: QueryClient, fileId: string, toEmployeeId: string): Promise<void> {
  const path = `${fileBase(fileId)}/forward`;
  const make = async () => {
    await api.post(path, { toEmployeeId });
    return { id: toEmployeeId };
  };
  const find = async (_: string, since: number) => {
    const { messages } = await fetchPage(await openDirectConversation(client, toEmployeeId));
    const isIt = (message: ChatMessageDto) =>
      message.senderId === sessionNow()?.employeeId &&
      isDatedSince(message.createdAt, since) &&
      attachmentsOf(message).some(({ fileRecordId }) => fileRecordId === fileId);
    return messages.some(isIt) ? { id: toEmployeeId } : null;
  };
  // The same file may well go to the same person another day.
  const lost = lostTryOf<string>(`${path} ${toEmployeeId}`, SAME_FOR_MS);
  await makeOnce(lost, toEmployeeId, { make, find });
  void refreshConversations(client);
}

/** How many messages have gone to each target, so that another try sends none of them twice. */
export type SentSoFar = Map<string, number>;

type Sending = {
  target: SendTarget;
  files: readonly AttachmentRef[];
  note: string;
  myId: string | null;
  sent: SentSoFar;
};

/** Sends files one message after another, so that they arrive in their order. */
export async function sendFilesToChat(client: QueryClient, sending: Sending): Promise<void> {
  const { target, files, note, myId, sent } = sending;
  const conversationId =
    target.kind === 'person' && !target.conversationId
      ? await openDirectConversation(client, target.employeeId)
      : target.conversationId!;
  const to = { conversationId, myId, after: 0, isFromElsewhere: true };
  const done = sent.get(target.key) ?? 0;
  for (const [index, body] of messageBodies(files, note).slice(done).entries()) {
    // The rest of it would go out in the name of whoever has signed in since.
    if (sessionNow()?.employeeId !== myId) throw new Error('The sender has signed out');
    await outbox.send(body, to);
    sent.set(target.key, done + index + 1);
  }
  void refreshConversations(client);
}
