import { DAYS } from '../company';
import { minutesAgo, workday } from '../moments';
import { labelOf } from '../schedule/series';
import type { Meeting } from './meetings';

const lasting = (startAt: string, minutes: number) => ({
  startAt,
  endAt: new Date(Date.parse(startAt) + minutes * 60_000).toISOString(),
});

type Sample = {
  title: string;
  /** The first is the host. */
  people: string;
  span: Pick<Meeting, 'startAt' | 'endAt'>;
  more?: Partial<Meeting>;
  /** Who hasn't answered yet, and what somebody has written in place of an answer. */
  pending?: string;
  feedback?: Record<string, string>;
  /** What was said, as "name: words". */
  said?: string[];
  minutes?: 'draft' | 'published' | 'tasks';
};

/** What is over was held as planned. */
const held = (span: Sample['span']): Partial<Meeting> => ({ status: 'completed', startedAt: span.startAt });
const recorded = { recordingStatus: 'stopped', recordedSeconds: 1860 } as const;

const lastWeekly = lasting(workday(-1, '10:00'), 45);
const weekly = labelOf({ freq: 'weekly' }, lastWeekly.startAt);
const lastEnglish = lasting(workday(-1, '16:00'), 30);
const debrief = lasting(workday(-2, '14:00'), 60);
const supplier = lasting(workday(-3, '15:00'), 30);

export const MEETINGS: Sample[] = [
  {
    title: '发布会彩排',
    people: 'wei lin chen song liang',
    span: lasting(minutesAgo(-9), 60),
    more: { location: '会展中心三号馆', agenda: '按正式流程走一遍，重点看演示和提问两段。' },
  },
  {
    title: '产品部周会',
    people: 'lin song fang tang',
    span: lastWeekly,
    more: { ...held(lastWeekly), ...recorded, location: '三号会议室', recurrenceLabel: weekly },
    said: [
      'lin: 这周先看三件事：评审材料、首页终稿、留存数据。',
      'song: 首页终稿还差两处文案，明天就能定。',
      'fang: 七日留存比上月高了四个点，主要来自新的引导。',
      'lin: 决定把新的引导推给全部新用户。',
      'fang: 我来跟进推送以后的数据，周五给大家看。',
      'tang: 有一个风险：老用户可能会觉得引导太长。',
    ],
    minutes: 'tasks',
  },
  {
    title: '客户访谈复盘',
    people: 'lin tang fang chen',
    span: debrief,
    more: { ...held(debrief), ...recorded, location: '二楼讨论区' },
    said: [
      'tang: 八位客户里有六位提到审批太慢。',
      'fang: 数据也对得上，平均要等一天半。',
      'lin: 那就确定把审批提醒放进下一版。',
      'chen: 我来评估接口的改动，后天给结论。',
      'tang: 我负责把访谈记录整理成一页。',
      'chen: 有一点担心：旧系统的导出接口不稳定。',
    ],
    minutes: 'draft',
  },
  {
    title: '供应商沟通会',
    people: 'lin luo wei',
    span: supplier,
    more: {
      ...held(supplier),
      mode: 'online',
      provider: 'tencent_meeting',
      meetingUrl: 'https://meeting.example.com/dm/4821',
    },
  },
  {
    title: '预算确认',
    people: 'lin luo wei',
    span: lasting(workday(-1, '15:00'), 30),
    more: { location: '财务部' },
  },
  {
    title: '团建方案讨论',
    people: 'ye lin song he',
    span: lasting(workday(4, '11:00'), 30),
    more: { status: 'cancelled', cancelReason: '和发布会撞期，改到下个月再议。' },
  },
  {
    title: '接口联调',
    people: 'chen lin zhou he',
    span: lasting(minutesAgo(20), 60),
    more: { status: 'in_progress', startedAt: minutesAgo(12), location: '研发部', recordingStatus: 'recording' },
    said: ['chen: 先从下单接口开始，周三之前要跑通。', 'zhou: 压测环境今天下午能用。'],
  },
  {
    title: '需求梳理',
    people: 'lin chen he',
    span: lasting(workday(1, '13:30'), 60),
    more: { location: '二楼讨论区' },
    feedback: { he: '那天下午要修登录页，能不能晚半小时？' },
  },
  {
    title: 'Launch call with Singapore',
    people: 'amelia lin liang',
    span: lasting(workday(1, '17:00'), 30),
    more: { mode: 'online', provider: 'link', meetingUrl: 'meet.example.com/launch-sg' },
    pending: 'lin',
  },
  {
    title: 'Hong Kong weekly',
    people: 'amelia ben priya',
    span: lastEnglish,
    more: { ...held(lastEnglish), ...recorded, location: 'Meeting room 2' },
    said: [
      'amelia: Three things today: the hall, the guests and the poster.',
      'ben: The hall is free all afternoon.',
      'amelia: Then it is decided, we take the hall at the marina.',
      "ben: I'll send the invitations to the press.",
      "priya: I'll finish the name badges.",
      'priya: One risk: the printer needs three days.',
    ],
    minutes: 'tasks',
  },
  {
    title: 'Poster review',
    people: 'priya amelia',
    span: lasting(workday(1, '15:00'), 30),
    more: { mode: 'online', provider: 'velmora' },
    pending: 'amelia',
  },
  {
    title: 'Venue walk-through',
    people: 'ben amelia priya',
    span: lasting(workday(2, '11:00'), 60),
    more: { location: 'Marina Hall', agenda: 'Stage, sound, and where the guests come in.' },
  },
  {
    title: '官网改版进度同步',
    people: 'song lin he fang',
    span: lasting(workday(2, '16:00'), 30),
    more: { mode: 'online', provider: 'velmora' },
  },
  {
    title: '季度产品评审',
    people: 'lin qin chen wei song fang',
    span: lasting(DAYS.review, 120),
    more: { location: '一号会议室' },
  },
  {
    title: '新品发布会',
    people: 'wei lin chen song liang xu qin',
    span: lasting(DAYS.launch, 180),
    more: { location: '会展中心三号馆' },
  },
];
