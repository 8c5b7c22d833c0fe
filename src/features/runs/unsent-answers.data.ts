import { useState } from 'react';
import { onSignedOut } from '@/core/session/session';

/** By the question's id. A plan's question scrolls away with its message, and its answer must not go with it. */
const unsent = new Map<string, string>();
onSignedOut(() => unsent.clear());

/** What somebody is writing in answer to a question, until it is sent. */
export function useUnsentAnswer(requestId: string): [written: string, write: (text: string) => void] {
  const [written, setWritten] = useState(() => unsent.get(requestId) ?? '');
  const write = (text: string) => {
    setWritten(text);
    if (text) unsent.set(requestId, text);
    else unsent.delete(requestId);
  };
  return [written, write];
}
