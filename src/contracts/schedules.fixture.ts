import type { ScheduleDto } from './schedules';

/** An entry of one's own, from nine to ten. */
export const scheduleItem = (given: Partial<ScheduleDto> = {}): ScheduleDto => ({
  id: 's1',
  title: '写周报',
  description: null,
  startAt: new Date(2026, 5, 3, 9).toISOString(),
  endAt: new Date(2026, 5, 3, 10).toISOString(),
  allDay: false,
  location: null,
  status: 'active',
  revision: 1,
  source: 'personal',
  sourceMeetingId: null,
  sourceApprovalId: null,
  remindAt: null,
  cancelReason: null,
  meetingPeopleCount: null,
  seriesId: null,
  recurrence: null,
  recurrenceLabel: null,
  createdAt: '2026-06-01T00:00:00.000Z',
  updatedAt: '2026-06-01T00:00:00.000Z',
  ...given,
});
