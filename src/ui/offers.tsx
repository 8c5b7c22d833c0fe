import { createContext, type ReactNode, useContext, useLayoutEffect, useState } from 'react';
import type { ViewProps } from 'react-native';
import { Subject } from './second-tap';
import { UNSEEN_MS, Untouched } from './seen';

/** What comes has got its height by then, and moved the others. */
const ROOM_MADE_MS = 50;

const Offers = createContext({ areNew: false, note: (_row: unknown) => {} });

/** Around a list to which others add something to decide on: it may bring another button under a finger. */
export function BringsOffers({ children }: { children: ReactNode }) {
  const [known] = useState(() => new Set<unknown>());
  const [newest, setNewest] = useState<{ row: unknown } | null>(null);
  const [note] = useState(() => (row: unknown) => {
    if (known.has(row)) return;
    known.add(row);
    const own = { row };
    setNewest(own);
    setTimeout(() => setNewest((now) => (now === own ? null : now)), ROOM_MADE_MS + UNSEEN_MS);
  });
  return <Offers value={{ areNew: newest !== null, note }}>{children}</Offers>;
}

/** Buttons that decide something for good: none of them takes a tap that was meant for another one. */
export function Decision(props: ViewProps) {
  const row = useContext(Subject);
  const { areNew, note } = useContext(Offers);
  useLayoutEffect(() => note(row), [note, row]);
  return <Untouched {...props} isSeen={!areNew} />;
}
