// 示例科技, the company on this site. It makes office software, and the next version is about to be shown to the world:
// reviewed on `DAYS.review`, shown on `DAYS.launch`. Lin looks after the product, Chen builds it, Wei sells it.
// The office in Hong Kong works in English: Amelia, Ben and Priya prepare the launch in Singapore.
//
// To add to it:
// - What a feature shows stands in its family's `samples.ts`. It tells of these people and of what the others already
//   tell of; a new person or a day that several families speak of goes in here.
// - Things of another family are found by their names: `sampleId('task', '准备季度产品评审')` is that task's id, and gives
//   the task its id, too.
// - Nothing has a fixed date: moments are counted from now with `moments.ts`, and texts name them with its words.
import { createHash } from 'node:crypto';
import type { Person } from './enterprise';
import { workday } from './moments';

export const COMPANY = '示例科技';
export const PASSWORD = 'velmora-demo';

/** Where people work in English. */
export const HONG_KONG = 'Hong Kong Office';
export const worksInEnglish = ({ department }: Person): boolean => department === HONG_KONG;

/** The first part of the address names a person in all samples. */
export const PEOPLE: [key: string, name: string, department: string, position: string, status?: Person['status']][] = [
  ['lin', '林晓雯', '产品部', '产品经理'],
  ['chen', '陈志远', '研发部', '技术负责人'],
  ['wei', '韦嘉敏', '市场部', '市场总监'],
  ['zhou', '周子轩', '研发部', '后端工程师'],
  ['song', '宋雨桐', '产品部', '交互设计师'],
  ['he', '何俊杰', '研发部', '前端工程师'],
  ['liang', '梁诗雅', '市场部', '品牌经理'],
  ['fang', '方明哲', '产品部', '数据分析师'],
  ['xu', '许安然', '市场部', '客户经理'],
  ['gao', '高远', '研发部', '测试工程师'],
  ['tang', '唐佳怡', '产品部', '用户研究员'],
  ['amelia', 'Amelia Wong', HONG_KONG, 'Marketing Manager'],
  ['ben', 'Ben Carter', HONG_KONG, 'Account Manager'],
  ['priya', 'Priya Nair', HONG_KONG, 'Designer'],
  ['qin', '秦川', '总经办', '总经理'],
  ['luo', '罗静', '财务部', '财务经理'],
  ['ye', '叶青', '人力行政部', '人事经理'],
  ['shen', '沈曼', '市场部', '活动策划', 'departed'],
];

export const DAYS = {
  /** 季度产品评审 */
  review: workday(3, '10:00'),
  /** 新品发布会 */
  launch: workday(8, '14:00'),
};

export function sampleId(kind: string, name: string): string {
  const digits = createHash('sha256').update(`${kind} ${name}`).digest('hex');
  return digits.replace(/^(.{8})(.{4})(.{4})(.{4})(.{12}).*/, '$1-$2-$3-$4-$5');
}
