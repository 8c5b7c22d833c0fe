import type { RecurrenceRule, ScheduleDto } from '@/contracts/schedules';
import { sampleId } from '../company';
import type { Enterprise } from '../enterprise';
import { workday } from '../moments';
import type { Schedules } from './schedules';
import { labelOf, startsOf } from './series';

/** On which working day from today something takes place, from when to when; an earlier end is on the next day. */
type When = [day: number, from: string, to: string];
type Entry = [title: string, when: When, more?: Partial<ScheduleDto>];

const lasting = (startAt: string, minutes: number) => ({
  startAt,
  endAt: new Date(Date.parse(startAt) + minutes * 60_000).toISOString(),
});

function spanOf([day, from, to]: When) {
  const [start, end] = [from, to].map((time) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3)));
  return lasting(workday(day, from), (end! - start! + 1440) % 1440);
}

const PERSONAL: Record<string, Entry[]> = {
  lin: [
    ['与设计团队对稿', [-3, '14:00', '15:00'], { location: '二楼讨论区' }],
    ['客户访谈：远山物流', [-2, '10:00', '11:30'], { location: '线上', description: '重点问清楚审批慢在哪一步。' }],
    ['整理访谈记录', [-1, '16:00', '17:30']],
    ['回复供应商报价', [0, '09:00', '09:30']],
    ['写评审材料', [0, '14:00', '16:00'], { description: '先写三页：目标、数据、下一步。演示放在最后。' }],
    ['牙科复诊', [0, '18:30', '19:30'], { location: '和平路口腔门诊' }],
    ['校对产品手册', [1, '09:30', '11:00']],
    ['与人事沟通校招需求', [1, '15:00', '15:45'], { location: '三号会议室' }],
    ['走查新版首页', [2, '10:00', '11:00'], { description: '带上旧机型。' }],
    ['核对发布会物料', [5, '13:30', '14:30'], { location: '仓库' }],
    ['体检', [6, '08:00', '12:00'], { location: '市第一医院体检中心' }],
    ['年假', [12, '00:00', '23:59'], { allDay: true }],
  ],
  chen: [
    ['接口评审准备', [0, '10:00', '11:00']],
    ['面试：后端工程师', [0, '15:00', '16:00'], { location: '二号会议室' }],
    ['夜间发布', [1, '22:00', '01:00'], { description: '先迁移数据库，再切换流量。' }],
    ['冻结演示环境', [6, '18:00', '18:30']],
  ],
  wei: [
    ['看场地', [0, '09:30', '11:30'], { location: '会展中心三号馆' }],
    ['审核新闻稿', [1, '14:00', '15:00']],
    ['媒体午餐', [2, '12:00', '13:30'], { location: '江边餐厅' }],
  ],
  song: [['首页终稿', [1, '10:00', '12:00']]],
  amelia: [
    ['Write the opening speech', [0, '10:00', '11:30']],
    ['Yoga', [0, '18:30', '19:30'], { location: 'Studio on Queen’s Road' }],
    ['Lunch with the press', [1, '12:30', '13:30'], { location: 'Central' }],
    ['Call the venue', [2, '10:00', '10:15']],
    ['Try the demo on a phone', [3, '14:00', '15:00']],
    ['Flight to Singapore', [6, '09:00', '13:00']],
  ],
};

/** Who keeps something up, from when on. */
const REPEATED: [owner: string, title: string, when: When, rule: RecurrenceRule, more?: Partial<ScheduleDto>][] = [
  ['lin', '写周报', [-8, '17:00', '17:30'], { freq: 'weekly', weekdays: [5] }],
  ['chen', '代码走查', [-8, '17:00', '18:00'], { freq: 'weekly', weekdays: [2, 4] }, { location: '研发部' }],
];

/** A fortnight of everybody's days. An entry's sample id goes by its title. */
export function sampleSchedules(schedules: Schedules, enterprise: Enterprise) {
  const idOf = (key: string) => enterprise.named(key).id;
  for (const [key, entries] of Object.entries(PERSONAL))
    for (const [title, when, more] of entries)
      schedules.add(idOf(key), { id: sampleId('schedule', title), title, ...spanOf(when), ...more });

  for (const [key, title, when, recurrence, more] of REPEATED) {
    const { startAt, endAt } = spanOf(when);
    const minutes = (Date.parse(endAt) - Date.parse(startAt)) / 60_000;
    const series = {
      seriesId: sampleId('series', title),
      recurrence,
      recurrenceLabel: labelOf(recurrence, startAt),
      ...more,
    };
    for (const start of startsOf(recurrence, startAt))
      schedules.add(idOf(key), { title, ...series, ...lasting(start, minutes) });
  }
}
