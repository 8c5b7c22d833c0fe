/** How much one message takes. */
export const MESSAGE_LIMITS = { text: 5000, mentions: 20, attachments: 5 } as const;
