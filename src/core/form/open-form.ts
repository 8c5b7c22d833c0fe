import { useEffect, useState } from 'react';
import { textAt, writeText } from './unsent-text';

const placeOf = (subject: string): string => `form: ${subject}`;

/** The places of the forms that somebody has open. */
const open = new Set<string>();

const textsIn = (values: object): Record<string, string> =>
  Object.fromEntries(Object.entries(values).filter(([, value]) => typeof value === 'string'));

/**
 * What was written in a form that was open when the app ended: Android ends it whenever another one needs its memory.
 * `begun` tells which texts the form takes by now.
 */
export function useLeftOpen<Values extends object>(subject: string, begun: () => Values): Partial<Values> {
  const place = placeOf(subject);
  const [left] = useState(() => {
    const written = open.has(place) ? '' : textAt(place);
    const known = textsIn(begun());
    return Object.fromEntries(Object.entries(JSON.parse(written || '{}')).filter(([field]) => field in known));
  });
  useEffect(() => {
    open.add(place);
    return () => {
      open.delete(place);
      writeText(place, '');
    };
  }, [place]);
  return left as Partial<Values>;
}

/** Keeps the texts among what has been entered for that, as long as the form is open. */
export function useKeptOpen(subject: string, entered: object): void {
  const texts = textsIn(entered);
  const written = Object.keys(texts).length ? JSON.stringify(texts) : '';
  useEffect(() => writeText(placeOf(subject), written), [subject, written]);
}
