import { useState } from 'react';
import { useClock } from '@/core/clock';
import { useInFront } from '@/core/links/in-front';
import { dayKey, parseDayKey } from '@/features/work/days/calendar';

/** Midnight of the present day, also after the next one. */
export const useToday = (): Date => parseDayKey(useClock(dayKey))!;

/**
 * The day that the calendar shows: today, also in the next morning, unless somebody has chosen another. That one holds
 * until it has come, and no longer than the day on which it was last looked at: whoever comes back later wants to see
 * what there is now.
 */
export function useSelectedDay(): [Date, (day: Date) => void] {
  const today = useClock(dayKey);
  const isInFront = useInFront();
  /** The key names the same day in every time zone. */
  const [chosen, choose] = useState<string | null>(null);
  const [last, look] = useState({ isInFront, on: today });
  if (last.isInFront !== isInFront || (isInFront && last.on !== today)) {
    look({ isInFront, on: isInFront ? today : last.on });
    if (!last.isInFront && last.on !== today) choose(null);
  }
  if (chosen === today) choose(null);
  return [parseDayKey(chosen ?? today)!, (day) => choose(dayKey(day))];
}
