import { useClock } from '@/core/clock';
import { dayKey, parseDayKey } from '@/features/work/days/calendar';

/** Midnight of the present day, also after the next one. */
export const useToday = (): Date => parseDayKey(useClock(dayKey))!;
