import { type RefObject, useEffect, useState } from 'react';
import { screenRequests } from '@/core/links/screen-requests';

type Locate = (messageId: string) => void;

const locating = screenRequests();

/** Asks the open screens of a conversation to show one of its messages; false when there is none. */
export const requestLocate = locating.ask;

/** Lets other screens show a message here, while this one is open. */
export const useLocateRequests = locating.useAnswer;

type LocateOptions = {
  /** Loads the message when needed; false when it can't be had. */
  ensureLoaded: (messageId: string) => Promise<boolean>;
  /** Keeps what is on its way for that from changing the list. */
  stay: () => void;
  list: RefObject<{ locate: (messageId: string) => boolean } | null>;
  rows: readonly unknown[];
  loading: boolean;
};

/** Shows a message in the list, as soon as it is there. `wanted` is the message until then. */
export function useLocate({ ensureLoaded, stay, list, rows, loading }: LocateOptions) {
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
  /** Whoever reads or writes on by then wants to stay where they are. */
  const giveUp = () => {
    if (!wanted || loading) return;
    setWanted(null);
    stay();
  };
  return { locate, wanted, giveUp };
}
