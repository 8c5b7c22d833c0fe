import { useEffect, useEffectEvent } from 'react';

type Answer = (what: string) => void;
/** Who shows which thing. */
type Screens = Map<string, Set<Answer>>;

/** Lets screens ask something of whichever screen shows a thing, such as to bring one of its messages into view. */
export function screenRequests() {
  const screens: Screens = new Map();
  return {
    /** False when no screen shows the thing. */
    ask(id: string, what: string): boolean {
      const listeners = [...(screens.get(id) ?? [])];
      for (const answer of listeners) answer(what);
      return listeners.length > 0;
    },
    /** Answers as long as the calling screen is there. */
    useAnswer: (id: string | null, answer: Answer) => useAnswer(screens, id, answer),
  };
}

function useAnswer(screens: Screens, id: string | null, answer: Answer): void {
  const onRequest = useEffectEvent(answer);
  useEffect(() => {
    if (!id) return;
    const listener = (what: string) => onRequest(what);
    const listeners = screens.get(id) ?? new Set();
    screens.set(id, listeners.add(listener));
    return () => {
      listeners.delete(listener);
      if (!listeners.size) screens.delete(id);
    };
  }, [screens, id]);
}
