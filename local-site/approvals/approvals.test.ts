/*
 * Follows sample approvals through their steps by the same requests that the app sends. Each test
 * builds a site of its own, because deeds change the approvals it keeps. Samples are found by the
 * id made from their title, so a title changed in the samples has to change here too.
 */
import type { ApprovalInstanceDto } from '@/contracts/approvals';
import type { ScheduleDto } from '@/contracts/schedules';
import { sampleId } from '../company';
import type { Person } from '../enterprise';
import { InProcessSite } from '../in-process';
import { Approvals } from './approvals';

test('an approval waits for each of its people in turn, for deputies too, and ends with the last one', () => {
  const site = new InProcessSite();
  site.of(Approvals);
  const path = `/approvals/${sampleId('approval', '采购演示用平板电脑')}`;
  const read = (who: string) => site.ask(site.enterprise.named(who), 'GET', path) as ApprovalInstanceDto;
  // Reads the revision afresh before each approval, since every deed that succeeds raises it and
  // an outdated one is refused. It also goes into actionId, which so differs from deed to deed.
  const approve = (who: string) => {
    const { revision: expectedRevision } = read('lin');
    const write = { actionId: `${who}${expectedRevision}`, expectedRevision, action: 'approve' };
    site.ask(site.enterprise.named(who), 'POST', `${path}/actions`, write);
  };

  expect(read('lin').allowedActions).toEqual(['urge', 'withdraw', 'comment']);
  // The superior has handed this one on in the sample's own deeds, so may still read it but no
  // longer decide.
  expect(() => approve('qin')).toThrow('你没有权限进行此操作');
  approve('wei');
  approve('ye');
  // The second step needs both of its people, so one agreement leaves it pending for the other.
  expect(read('luo')).toMatchObject({ status: 'pending', needsMyAction: true });
  expect(read('ye').needsMyAction).toBe(false);
  approve('luo');
  expect(read('lin')).toMatchObject({ status: 'approved', allowedActions: ['revoke'] });
  expect(() => read('chen')).toThrow('你没有权限进行此操作');
});

test('a leave stands in the calendar of whoever takes it as long as it is approved', () => {
  const site = new InProcessSite();
  site.of(Approvals);
  const [fang, lin] = [site.enterprise.named('fang'), site.enterprise.named('lin')];
  const id = sampleId('approval', '方明哲的年假');
  const calendar = () =>
    (site.ask(fang, 'GET', '/schedules') as ScheduleDto[])
      .filter(({ sourceApprovalId }) => sourceApprovalId === id)
      .map(({ title, allDay, status }) => [title, allDay, status]);
  const act = (by: Person, action: string, expectedRevision: number) =>
    site.ask(by, 'POST', `/approvals/${id}/actions`, { actionId: action, action, expectedRevision });
  expect(calendar()).toEqual([]);
  // The step after the superior's only sends a copy, so this single approval completes the leave.
  act(lin, 'approve', 1);
  expect(calendar()).toEqual([['方明哲的年假', true, 'active']]);
  // Approving raised the revision from 1 to 2. The calendar entry is then cancelled, not removed.
  act(fang, 'revoke', 2);
  expect(calendar()).toEqual([['方明哲的年假', true, 'cancelled']]);
});

test('an opinion is given where the form asks for one', () => {
  const site = new InProcessSite();
  site.of(Approvals);
  const lin = site.enterprise.named('lin');
  const path = `/approvals/${sampleId('approval', '用户访谈礼品报销')}/actions`;
  const write = { actionId: 'a', expectedRevision: 1, action: 'approve' };
  expect(() => site.ask(lin, 'POST', path, write)).toThrow('请填写审批意见');
  // The refused try changed nothing, so revision 1 still holds. The finance step comes next, hence
  // pending.
  expect(site.ask(lin, 'POST', path, { ...write, comment: '同意' })).toMatchObject({ status: 'pending' });
});
