import { ReassignRunInput } from './runs';

test.each([
  [{}, '请指定数字员工或技能'],
  [{ digitalEmployeeId: 'worker-1' }, undefined],
  [{ pinnedSkillName: ' 合同审核 ' }, undefined],
])('a run goes to a digital employee or a skill: %j', (input, message) => {
  expect(ReassignRunInput.safeParse(input).error?.issues[0]?.message).toBe(message);
});
