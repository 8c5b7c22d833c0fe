/*
 * Builds the approvals that a new site starts with. Each sample names a form and what people have
 * done since, and those deeds are played through the same acted that serves requests, so the
 * samples obey the same rules. Times are reckoned back from now, so they keep their distance to
 * today whenever the site starts.
 */
import type { AppliedRule, ApprovalBusinessType, ApproveMode } from '@/contracts/approvals';
import { sampleId } from '../company';
import type { Enterprise } from '../enterprise';
import { attached } from '../files/samples';
import { dateInWords, dayOf, minutesAgo, momentOf, workday } from '../moments';
import { type Approval, acted, advance, type Deed, participant } from './flow';

/**
 * Counted in minutes, as minutesAgo takes them.
 */
const HOUR = 60;
const DAY = 24 * HOUR;

/**
 * people holds keys separated by spaces, as in 'luo ye'. Without kind and mode, a step is for
 * approvers who decide one after another.
 */
type StepPlan = { name: string; people: string; kind?: 'cc'; mode?: ApproveMode; rule?: AppliedRule };

const superiorStep = (people: string): StepPlan => ({ name: '直属上级审批', people, rule: { type: 'manager' } });
const finance: StepPlan = { name: '财务审批', people: 'luo', rule: { type: 'role' } };

/** The forms of the company, and who has to agree to each. */
const TEMPLATES: Record<string, { name: string; type: ApprovalBusinessType; steps: (superior: string) => StepPlan[] }> =
  {
    leave: {
      name: '请假',
      type: 'leave',
      // The copy stands last, so the leave is approved as soon as the superior agrees, and the
      // copy goes out in the same call.
      steps: (superior) => [superiorStep(superior), { name: '人事备案', people: 'ye', kind: 'cc' }],
    },
    trip: {
      name: '出差',
      type: 'trip',
      steps: (superior) => [superiorStep(superior), finance],
    },
    expense: {
      name: '费用报销',
      type: 'expense',
      steps: (superior) => [superiorStep(superior), finance],
    },
    purchase: {
      name: '采购申请',
      type: 'general',
      // Both are asked at the same time, and both have to agree.
      steps: (superior) => [superiorStep(superior), { name: '财务与行政审批', people: 'luo ye', mode: 'and' }],
    },
  };

type Sample = {
  title: string;
  form: keyof typeof TEMPLATES;
  from: string;
  superior: string;
  /**
   * Minutes since it was handed in.
   */
  ago: number;
  /**
   * The label is also the field's id, so each can occur only once in a sample.
   */
  values: Record<string, string>;
  /** On which working days from today its applicant is away. */
  away?: [first: number, last: number];
  files?: string[];
  /** What people have done since, in hours after it was handed in. */
  deeds?: [who: string, action: Deed['action'], hours: number, comment?: string, to?: string][];
  /**
   * Laid over the defaults, under which neither kind of opinion is asked for.
   */
  rules?: Partial<Pick<Approval, 'requireRejectReason' | 'requireApprovalComment'>>;
};

/**
 * A leave of one day gives the same day twice, as [-2, -2] does. The Set makes one of them, so the
 * day is not written as a range from itself to itself.
 */
const daysInWords = (days: string[]): string =>
  [...new Set(days)].map((day) => dateInWords(momentOf(`${day}T12:00`))).join(' - ');

/**
 * Titles have to differ, because ids are made from them, and the place in the list gives the
 * number at the end of the code. Deeds stand in the order in which they happened, and each must be
 * allowed at its point: acted throws otherwise, and the site's approvals could not be built.
 */
const SAMPLES: Sample[] = [
  {
    title: '方明哲的年假',
    form: 'leave',
    from: 'fang',
    superior: 'lin',
    ago: 5 * HOUR,
    away: [6, 7],
    values: { 假期类型: '年假', 事由: '回家看望父母，手上的数据看板已经交接给佳怡。' },
    rules: { requireRejectReason: true },
  },
  {
    title: '用户访谈礼品报销',
    form: 'expense',
    from: 'tang',
    superior: 'lin',
    ago: 26 * HOUR,
    values: { 金额: '¥1,280.00', 事由: '八位受访客户的礼品。' },
    files: ['礼品发票.pdf'],
    rules: { requireApprovalComment: true, requireRejectReason: true },
  },
  {
    title: '采购演示用平板电脑',
    form: 'purchase',
    from: 'lin',
    superior: 'qin',
    ago: 2 * DAY,
    values: { 物品: '平板电脑 × 4', 金额: '¥15,996.00', 用途: '发布会现场体验区，会后留给用户研究。' },
    files: ['平板电脑报价单.pdf', '发布会演示流程.pdf'],
    deeds: [
      ['qin', 'transfer', 3, '我这周出差，请嘉敏代为审批。', 'wei'],
      ['lin', 'urge', 30, '供应商的报价周五到期。'],
    ],
  },
  {
    title: '出差 上海',
    form: 'trip',
    from: 'lin',
    superior: 'qin',
    ago: 4 * DAY,
    away: [9, 10],
    values: { 出差地点: '上海', 出差事由: '拜访两家试点客户。' },
    deeds: [
      ['qin', 'approve', 2, '顺便看看会展中心的场地。'],
      ['luo', 'approve', 20],
    ],
  },
  {
    title: '客户晚餐报销',
    form: 'expense',
    from: 'lin',
    superior: 'qin',
    ago: 9 * DAY,
    values: { 金额: '¥2,460.00', 事由: '招待远山物流的三位同事。' },
    files: ['晚餐发票.pdf'],
    deeds: [
      ['qin', 'approve', 1],
      ['luo', 'comment', 5, '发票抬头写的是个人，能换开吗？'],
      ['luo', 'reject', 28, '发票抬头不是公司，请换开后重新提交。'],
    ],
  },
  {
    title: '林晓雯的事假',
    form: 'leave',
    from: 'lin',
    superior: 'qin',
    ago: 6 * DAY,
    away: [-2, -2],
    values: { 假期类型: '事假', 事由: '办理证件。' },
    deeds: [['lin', 'withdraw', 4]],
  },
  {
    title: '采购降噪耳机',
    form: 'purchase',
    from: 'lin',
    superior: 'qin',
    ago: 14 * DAY,
    values: { 物品: '降噪耳机 × 6', 金额: '¥8,394.00' },
    deeds: [
      ['qin', 'approve', 1],
      ['luo', 'approve', 2],
      ['ye', 'approve', 3],
      ['lin', 'revoke', 40, '仓库里还有没拆封的。'],
    ],
  },
];

/** Leave, trips, expenses and purchases in every state. An approval's sample id goes by its title. */
export const sampleApprovals = (enterprise: Enterprise): Approval[] =>
  SAMPLES.map((sample, index) => {
    const { title, form, from, superior, ago, files = [], deeds = [], rules } = sample;
    const away = sample.away?.map((count) => dayOf(workday(count))) as Approval['away'];
    // The days away come first among the fields, in words. Without any, nothing is added.
    const values = { ...(away && { 时间: daysInWords(away) }), ...sample.values };
    const { name, type, steps } = TEMPLATES[form]!;
    const applicant = enterprise.named(from);
    const submittedAt = minutesAgo(ago);
    const fields = Object.entries(values).map(([label, value]) => ({ id: label, label, type: 'text', value }));
    const attachments = files.map((file) => ({ id: attached(file).fileRecordId, name: file }));
    // The code is the day of submission without dashes and the place in the list in four digits:
    // the third sample ends in 0003. The approval is set up untouched here, with every step
    // pending.
    const approval: Approval = {
      id: sampleId('approval', title),
      code: `${dayOf(submittedAt).replaceAll('-', '')}${String(index + 1).padStart(4, '0')}`,
      title,
      templateId: sampleId('template', form),
      templateName: name,
      businessType: type,
      icon: form,
      applicantId: applicant.id,
      applicantName: applicant.name,
      submitterId: applicant.id,
      departmentName: applicant.department,
      status: 'pending',
      submittedAt,
      completedAt: null,
      revision: 1,
      externalRef: null,
      values,
      fields: [
        ...fields,
        ...(attachments.length ? [{ id: 'files', label: '附件', type: 'file', value: '', files: attachments }] : []),
      ],
      steps: steps(superior).map(({ people, kind = 'approver', mode = 'sequential', ...step }, place) => ({
        id: `${place}`,
        nodeId: `node${place}`,
        kind,
        mode,
        status: 'pending',
        participants: people.split(' ').map((key) => participant(enterprise.named(key))),
        startedAt: null,
        endedAt: null,
        ...step,
      })),
      timeline: [],
      requireRejectReason: false,
      requireApprovalComment: false,
      lastUrgedAt: null,
      away,
      ...rules,
    };
    // advance opens the first step before any deed; without it nobody would be awaited and the
    // first approval would be refused. A deed's hours count from submission: for the tablets,
    // handed in 2880 minutes ago, the transfer after 3 hours lies 2700 minutes back. acted leaves
    // the revision alone, so each sample starts at 1 however many deeds it has.
    return deeds.reduce(
      (now, [who, action, hours, comment, to]) =>
        acted(now, enterprise.named(who), {
          action,
          comment,
          to: to ? enterprise.named(to) : undefined,
          at: minutesAgo(ago - hours * HOUR),
        }),
      advance(approval, submittedAt),
    );
  });
