/** Where the chat keeps what it knows in the query cache. */
export const chatKeys = {
  messages: (conversationId: string) => ['chat', 'messages', conversationId] as const,
  reads: (conversationId: string) => ['chat', 'reads', conversationId] as const,
  messagesOnDate: (conversationId: string, day: string) => ['chat', 'messages-on-date', conversationId, day] as const,
};
