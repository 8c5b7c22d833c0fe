import type { QueryClient } from '@tanstack/react-query';
import type { AttachmentRef } from '@/contracts/conversations';
import { api } from '@/core/http/client';
import {
  conversationPath,
  openDirectConversation,
  refreshConversations,
} from '@/features/conversations/conversations.data';
import { fileBase } from '../file-rules';
import { messageBodies, type SendTarget } from './targets';

/** Lets the site hand a file to a colleague. */
export async function forwardFile(client: QueryClient, fileId: string, toEmployeeId: string): Promise<void> {
  await api.post(`${fileBase(fileId)}/forward`, { toEmployeeId });
  void refreshConversations(client);
}

/** How many messages have gone to each target, so that another try sends none of them twice. */
export type SentSoFar = Map<string, number>;

type Sending = { target: SendTarget; files: readonly AttachmentRef[]; note: string; sent: SentSoFar };

/** Sends files one message after another, so that they arrive in their order. */
export async function sendFilesToChat(client: QueryClient, { target, files, note, sent }: Sending): Promise<void> {
  const id =
    target.kind === 'person' && !target.conversationId
      ? await openDirectConversation(client, target.employeeId)
      : target.conversationId!;
  const bodies = messageBodies(files, note);
  for (let next = sent.get(target.key) ?? 0; next < bodies.length; next++) {
    await api.post(`${conversationPath(id)}/messages`, bodies[next]);
    sent.set(target.key, next + 1);
  }
  void refreshConversations(client);
}
