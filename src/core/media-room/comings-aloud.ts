import { useEffect, useEffectEvent, useRef } from 'react';
import { useInFront } from '@/core/links/in-front';
import { t } from '@/i18n/locale';
import { announce, spoken } from '@/ui';

type Party = { employeeId: string; name: string };

type ComingsTexts = { came: (who: string) => string; left: (who: string) => string };

/** Many come together, and a bad line loses somebody for a moment. */
const GATHER_MS = 2000;

const namesOf = (people: readonly Party[]) => new Map(people.map(({ employeeId, name }) => [employeeId, name]));

/** Those of the first who aren't among the others, in words; null without any. */
function whoOnlyIn(some: ReadonlyMap<string, string>, others: ReadonlyMap<string, string>): string | null {
  const [first, ...more] = [...some].filter(([id]) => !others.has(id)).map(([, name]) => name);
  return more.length ? t('{n} 人', { n: more.length + 1 }) : (first ?? null);
}

/**
 * Has a screen reader say who comes to a room and who leaves it, which others see by the faces there. What happens while
 * nobody looks at the room, or while the line is lost, is told afterwards.
 */
export function useComingsAloud(others: readonly Party[], isConnected: boolean, { came, left }: ComingsTexts): void {
  const known = useRef<ReadonlyMap<string, string> | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout> | undefined>(undefined);
  const listens = useInFront() && isConnected;
  const ids = others.map(({ employeeId }) => employeeId).join();

  const tell = useEffectEvent(() => {
    timer.current = undefined;
    if (!listens || !known.current) return;
    const now = namesOf(others);
    const [comers, leavers] = [whoOnlyIn(now, known.current), whoOnlyIn(known.current, now)];
    known.current = now;
    if (comers || leavers) announce(spoken(comers && came(comers), leavers && left(leavers)));
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the ids tell that somebody has come or gone
  useEffect(() => {
    if (!listens) return;
    known.current ??= namesOf(others);
    timer.current ??= setTimeout(() => tell(), GATHER_MS);
  }, [listens, ids]);
  useEffect(
    () => () => {
      clearTimeout(timer.current);
      timer.current = undefined;
    },
    [],
  );
}
