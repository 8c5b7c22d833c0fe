/*
 * Runs schedules through `AutomationScheduleInput` and compares the messages of all issues, in
 * order, with those expected; an empty list stands for a schedule that passes.
 */
import { AutomationScheduleInput } from './automations';

// An empty `weekdays` yields two issues: the array's own minimum, then the refinement.
test.each([
  [{ freq: 'hourly' }, []],
  [{ freq: 'daily' }, ['请至少设置一个执行时间']],
  [{ freq: 'daily', times: ['09:00', '18:00'] }, []],
  [{ freq: 'weekly', time: '09:00', weekdays: [] }, [expect.any(String), '请选择星期']],
  [{ freq: 'daily', time: '9:00' }, ['时间格式为 HH:mm']],
  [{ freq: 'weekly', time: '09:00' }, ['请选择星期']],
  [{ freq: 'weekly' }, ['请至少设置一个执行时间', '请选择星期']],
  [{ freq: 'monthly', time: '09:00' }, ['请选择日期']],
  [{ freq: 'monthly', time: '09:00', monthday: 28 }, []],
])('the schedule %j is refused with %j', (schedule, messages) => {
  const { error } = AutomationScheduleInput.safeParse(schedule);
  expect(error?.issues.map((issue) => issue.message) ?? []).toEqual(messages);
});
