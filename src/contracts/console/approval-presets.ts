import type { ApprovalBusinessType } from '@/contracts/approvals';
import type { ApprovalFormField } from './approval-templates';

type Preset = Partial<ApprovalFormField> & Pick<ApprovalFormField, 'id' | 'type' | 'label'>;

const optional = (field: Preset): ApprovalFormField => ({ required: false, core: false, computed: false, ...field });
const required = (field: Preset) => optional({ required: true, ...field });
const core = (field: Preset) => required({ core: true, ...field });

const placeholder = '请输入';

/** The form that a new template of each business starts with. */
export const APPROVAL_BUSINESS_PRESETS: Record<ApprovalBusinessType, ApprovalFormField[]> = {
  leave: [
    core({
      id: 'leaveType',
      type: 'select',
      label: '请假类型',
      options: ['年假', '事假', '病假', '调休', '婚假', '产假', '其他'],
    }),
    core({ id: 'startAt', type: 'datetime', label: '开始时间' }),
    core({ id: 'endAt', type: 'datetime', label: '结束时间' }),
    core({
      id: 'durationHours',
      type: 'duration',
      label: '请假时长',
      computed: true,
      durationUnit: 'day',
      hoursPerDay: 8,
    }),
    optional({ id: 'reason', type: 'textarea', label: '请假事由', placeholder }),
    optional({ id: 'attachment', type: 'file', label: '说明附件' }),
  ],
  expense: [
    core({
      id: 'category',
      type: 'select',
      label: '费用类别',
      options: ['差旅交通', '餐饮', '办公采购', '其他'],
    }),
    core({ id: 'amount', type: 'amount', label: '报销金额', unit: '元' }),
    required({ id: 'reason', type: 'textarea', label: '费用说明', placeholder }),
    optional({ id: 'attachment', type: 'file', label: '发票附件' }),
  ],
  attendance: [
    core({ id: 'punchDate', type: 'date', label: '补卡日期' }),
    core({ id: 'punchType', type: 'select', label: '补卡类型', options: ['上班漏打卡', '下班漏打卡'] }),
    required({ id: 'reason', type: 'textarea', label: '补卡事由', placeholder }),
    optional({ id: 'attachment', type: 'file', label: '说明附件' }),
  ],
  overtime: [
    core({ id: 'startAt', type: 'datetime', label: '加班开始' }),
    core({ id: 'endAt', type: 'datetime', label: '加班结束' }),
    core({ id: 'durationHours', type: 'duration', label: '加班时长', computed: true, durationUnit: 'hour' }),
    required({ id: 'reason', type: 'textarea', label: '加班事由', placeholder }),
  ],
  trip: [
    core({ id: 'startAt', type: 'datetime', label: '出差开始' }),
    core({ id: 'endAt', type: 'datetime', label: '出差结束' }),
    required({ id: 'destination', type: 'text', label: '出差地点', placeholder }),
    required({ id: 'reason', type: 'textarea', label: '出差事由', placeholder }),
  ],
  outing: [
    core({ id: 'startAt', type: 'datetime', label: '外出开始' }),
    core({ id: 'endAt', type: 'datetime', label: '外出结束' }),
    optional({ id: 'destination', type: 'text', label: '外出地点', placeholder }),
    required({ id: 'reason', type: 'textarea', label: '外出事由', placeholder }),
  ],
  general: [
    core({ id: 'title', type: 'text', label: '申请标题', placeholder }),
    required({ id: 'reason', type: 'textarea', label: '申请说明', placeholder }),
    optional({ id: 'attachment', type: 'file', label: '说明附件' }),
  ],
};

type RecommendedTemplate = { key: string; name: string; businessType: ApprovalBusinessType };

export const RECOMMENDED_APPROVAL_TEMPLATES: { group: string; items: RecommendedTemplate[] }[] = [
  {
    group: '假勤',
    items: [
      { key: 'leave', name: '请假', businessType: 'leave' },
      { key: 'overtime', name: '加班', businessType: 'overtime' },
      { key: 'trip', name: '出差', businessType: 'trip' },
      { key: 'outing', name: '外出', businessType: 'outing' },
      { key: 'attendance', name: '补卡', businessType: 'attendance' },
    ],
  },
  {
    group: '行政',
    items: [
      { key: 'meeting_room', name: '会议室预定', businessType: 'general' },
      { key: 'supply', name: '物品领用', businessType: 'general' },
      { key: 'repair', name: '物品维修', businessType: 'general' },
      { key: 'seal', name: '用章', businessType: 'general' },
      { key: 'car', name: '用车', businessType: 'general' },
      { key: 'doc_publish', name: '发文', businessType: 'general' },
      { key: 'reception', name: '招待', businessType: 'general' },
      { key: 'card', name: '名片', businessType: 'general' },
      { key: 'archive', name: '档案借阅', businessType: 'general' },
      { key: 'gift', name: '礼品', businessType: 'general' },
      { key: 'express', name: '快递寄送', businessType: 'general' },
      { key: 'doc_flow', name: '公文流转', businessType: 'general' },
      { key: 'general', name: '通用', businessType: 'general' },
    ],
  },
  {
    group: '财务',
    items: [
      { key: 'expense', name: '报销', businessType: 'expense' },
      { key: 'fee', name: '费用', businessType: 'expense' },
      { key: 'payment', name: '付款', businessType: 'general' },
      { key: 'contract', name: '合同', businessType: 'general' },
      { key: 'purchase', name: '采购', businessType: 'general' },
      { key: 'activity_fund', name: '活动经费', businessType: 'expense' },
      { key: 'loan', name: '借款', businessType: 'general' },
      { key: 'invoice', name: '发票', businessType: 'general' },
    ],
  },
];
