import type { ScheduleDto } from '@/contracts/schedules';
import { isOvertaken } from '@/core/http/failures';
import { queryClient } from '@/core/query/query-client';
import { sendUntilAnswered, testInStorms } from '@/core/write/bad-line.fixture';
import { SCOPES } from '@/features/work/repetition/recurrence';
import { Schedules } from '../../../../local-site/schedule/schedules';
import { reachedFrom } from './schedule-body';
import { removeItem } from './schedule-writes.data';

const [startAt, endAt] = [24, 25].map((hours) => new Date(Date.now() + hours * 3_600_000).toISOString());

testInStorms('what is deleted of a series is gone, whatever is deleted after it', async (site, lin, random) => {
  const calendar = site.of(Schedules);
  const series = { title: '晨练', startAt, endAt, recurrence: { freq: 'daily', count: 4 }, actionId: 'a' };
  site.ask(lin, 'POST', '/schedules', series);
  const inSeries = ({ title }: ScheduleDto) => title === '晨练';
  // As the device saw it before anything was deleted.
  const seen = calendar.of(lin.id).filter(inSeries);
  for (const item of [seen[1]!, seen[1]!, seen[2]!]) {
    const scope = await sendUntilAnswered(
      () => random.oneOf(SCOPES),
      (wish) =>
        removeItem(queryClient, item, wish).catch((error) => {
          // Whoever deletes a single one twice may read that it is over.
          if (wish !== 'this' || !isOvertaken(error)) throw error;
        }),
    );
    const left = calendar.of(lin.id).filter((one) => inSeries(one) && one.status === 'active');
    expect(left.filter(reachedFrom(item, scope))).toEqual([]);
  }
});
