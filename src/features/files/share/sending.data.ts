import type { QueryClient } from '@tanstack/react-query';
import type { AttachmentRef } from '@/contracts/conversations';
import { api } from '@/core/http/client';
import { openDirectConversation, refreshConversations } from '@/features/conversations/conversations.data';
import { outbox } from '@/features/conversations/sending/own-outbox.data';
import { fileBase } from '../file-rules';
import { messageBodies, type SendTarget } from './targets';

/** Lets the site hand a file to a colleague. */
export async function forwardFile(client: QueryClient, fileId: string, toEmployeeId: string): Promise<void> {
  await api.post(`${fileBase(fileId)}/forward`, { toEmployeeId });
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
    await outbox.send(body, to);
    sent.set(target.key, done + index + 1);
  }
  void refreshConversations(client);
}
