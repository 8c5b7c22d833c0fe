import { type RefObject, useEffect, useEffectEvent, useState } from 'react';

type Locate = (messageId: string) => void;

/** Who shows which conversation. */
const screens = new Map<string, Set<Locate>>();

/** Asks the open screens of a conversation to show one of its messages; false when there is none. */
export function requestLocate(conversationId: string, messageId: string): boolean {
  const listeners = [...(screens.get(conversationId) ?? [])];
  for (const locate of listeners) locate(messageId);
  return listeners.length > 0;
}

/** Lets other screens show a message here, while this one is open. */
export function useLocateRequests(conversationId: string | null, locate: Locate): void {
  const onRequest = useEffectEvent(locate);
  useEffect(() => {
    if (!conversationId) return;
    const listener = (messageId: string) => onRequest(messageId);
    const listeners = screens.get(conversationId) ?? new Set();
    screens.set(conversationId, listeners.add(listener));
    return () => {
      listeners.delete(listener);
      if (!listeners.size) screens.delete(conversationId);
    };
  }, [conversationId]);
}

type LocateOptions = {
  /** Loads the message when needed; false when it can't be had. */
  ensureLoaded: (messageId: string) => Promise<boolean>;
  list: RefObject<{ locate: (messageId: string) => boolean } | null>;
  rows: readonly unknown[];
  loading: boolean;
};

/** Shows a message in the list, as soon as it is there. `wanted` is the message until then. */
export function useLocate({ ensureLoaded, list, rows, loading }: LocateOptions) {
  const [wanted, setWanted] = useState<{ messageId: string; isLoading: boolean } | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: new rows may hold the message
  useEffect(() => {
    if (wanted && !loading && list.current?.locate(wanted.messageId)) setWanted(null);
  }, [wanted, loading, list, rows]);

  const locate: Locate = (messageId) => {
    const asked = { messageId, isLoading: true };
    setWanted(asked);
    void ensureLoaded(messageId).then((isLoaded) => {
      setWanted((now) => (now === asked && isLoaded ? { messageId, isLoading: false } : now === asked ? null : now));
    });
  };
  return { locate, wanted };
}
