import type { ScheduleDto } from '@/contracts/schedules';
import type { Person } from '../../enterprise';
import { timeOf } from '../../moments';
import { Schedules } from '../../schedule/schedules';
import type { Site } from '../../site';

export type Span = { startAt: string; endAt: string };

export const entriesIn = ({ startAt, endAt }: Span, site: Site, { id }: Person): ScheduleDto[] =>
  site
    .of(Schedules)
    .of(id)
    .filter((item) => item.status === 'active' && item.startAt < endAt && item.endAt > startAt);

export const hoursOf = ({ startAt, endAt }: Span): string => `${timeOf(startAt)}–${timeOf(endAt)}`;
