import { z } from 'zod';
import { jsonObject } from './primitives';

export const MessageKind = z.enum(['text', 'card', 'receipt', 'system_note', 'call']);
export type MessageKind = z.infer<typeof MessageKind>;

export const MessageSenderType = z.enum(['user', 'assistant', 'digital_employee', 'system']);
export type MessageSenderType = z.infer<typeof MessageSenderType>;

export const GenerationStatus = z.enum(['streaming', 'stopped', 'failed', 'complete']);
export type GenerationStatus = z.infer<typeof GenerationStatus>;

/** How far the assistant has written a reply, and the run that writes it. */
export const MessageGeneration = z.object({
  status: GenerationStatus,
  runId: z.string().nullable(),
  startedAt: z.string().optional(),
});
export type MessageGeneration = z.infer<typeof MessageGeneration>;

export const ChatMessageDto = z.object({
  id: z.string(),
  conversationId: z.string(),
  /** Orders the messages of a conversation; read positions count in it. */
  seq: z.number(),
  senderType: MessageSenderType,
  senderId: z.string().nullable(),
  senderName: z.string().nullable(),
  kind: MessageKind,
  /** Keeps fields unknown here: stickers, mentions, citations, and what cards, calls and receipts carry. */
  content: z.looseObject({
    text: z.string().optional(),
    attachments: z.array(z.unknown()).optional(),
    quote: z.unknown().optional(),
    templateKey: z.string().optional(),
    params: jsonObject.optional(),
  }),
  generation: MessageGeneration.nullish(),
  createdAt: z.string(),
});
export type ChatMessageDto = z.infer<typeof ChatMessageDto>;
