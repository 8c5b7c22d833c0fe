import { z } from 'zod';
import { detail, text, textOrNull } from './detail';
import { jsonObject } from './primitives';

// Whatever a newer site adds here counts as an ordinary message: one that was left out would stay unread for ever.
export const MessageKind = z.enum(['text', 'card', 'receipt', 'system_note', 'call']).catch('text');
export type MessageKind = z.infer<typeof MessageKind>;

export const MessageSenderType = z.enum(['user', 'assistant', 'digital_employee', 'system']).catch('user');
export type MessageSenderType = z.infer<typeof MessageSenderType>;

export const GenerationStatus = z.enum(['streaming', 'stopped', 'failed', 'complete']).catch('complete');
export type GenerationStatus = z.infer<typeof GenerationStatus>;

/** How far the assistant has written a reply, and the run that writes it. */
export const MessageGeneration = z.object({
  status: GenerationStatus,
  runId: textOrNull,
  startedAt: detail(z.string()),
});
export type MessageGeneration = z.infer<typeof MessageGeneration>;

export const ChatMessageDto = z.object({
  id: z.string(),
  conversationId: z.string(),
  /** Orders the messages of a conversation; read positions count in it. */
  seq: z.number(),
  senderType: MessageSenderType,
  senderId: textOrNull,
  senderName: textOrNull,
  kind: MessageKind,
  /** Keeps fields unknown here: stickers, mentions, citations, and what cards, calls and receipts carry. */
  content: z
    .looseObject({
      text: detail(z.string()),
      attachments: detail(z.array(z.unknown())),
      quote: z.unknown().optional(),
      templateKey: detail(z.string()),
      params: detail(jsonObject),
    })
    // A function in its place would keep the whole record from being compiled.
    .catch({}),
  generation: MessageGeneration.nullish().catch(null),
  createdAt: text,
});
export type ChatMessageDto = z.infer<typeof ChatMessageDto>;
