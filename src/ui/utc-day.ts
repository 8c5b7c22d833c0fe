/** UTC midnight of the moment's local calendar day, as ISO text. */
export function localDateToUtcDayISOString(moment: Date): string {
  return new Date(Date.UTC(moment.getFullYear(), moment.getMonth(), moment.getDate())).toISOString();
}

/** `time` moved to the local calendar day that equals `day`'s day in UTC. */
export function utcDayToLocalDate(day: Date, time: Date): Date {
  const moved = new Date(time);
  moved.setFullYear(day.getUTCFullYear(), day.getUTCMonth(), day.getUTCDate());
  return moved;
}
