import { setLocale, tOf } from '@/i18n/locale';
import { cardFields, cardStatus, cardTitle } from './card-texts';

// In New York, where these run, it is 13 hours earlier than at the enterprise.
beforeEach(() => jest.useFakeTimers({ now: new Date('2027-01-04T12:00:00Z') }));
afterEach(() => setLocale('zh-Hans'));

const FILTER = { label: '筛选', value: '周一、三、五、「设计、评审」、优先级' };

test.each([
  ['people and their words stay', { label: '负责人', value: '高' }, undefined, ['Assignee', '高']],
  ['the site’s own words are translated', { label: '优先级', value: '高' }, undefined, ['Priority', 'High']],
  ['numbers are listed as in English', { label: '执行计划', value: '步骤 1、2' }, undefined, ['Plan', '步骤 1, 2']],
  ['a list is read name by name', { label: '抄送', value: '全部、林一' }, undefined, ['Cc', 'All, 林一']],
  ['an item of a list', { label: '第 2 项', value: '已完成' }, undefined, ['Item 2', 'Done']],
  [
    'a repetition that goes on by itself',
    { label: '重复', value: '每天 09:00 · 共 3 次（先排半年，之后自动续排）' },
    undefined,
    ['Repeat', 'Every day at 20:00 · 3 times (scheduled for half a year, then extended automatically)'],
  ],
  [
    'every second week',
    { label: '重复', value: '每两周周一 09:00（至 2025-03-01）' },
    undefined,
    ['Repeat', 'Every other Sunday at 20:00 until Feb 28, 2025'],
  ],
  [
    'how often',
    { label: '执行频率', value: '每天 09:00、18:00' },
    undefined,
    ['Frequency', 'Every day at 20:00, 05:00'],
  ],
  ['a filter', FILTER, undefined, ['Filters', 'Mon, Wed, Fri, 「设计、评审」, Priority']],
  ['a skill’s text', { label: '正文', value: '120 字' }, 'skill_draft', ['Instructions', '120 characters']],
  [
    'a span of times',
    { label: '时间', value: '2025-03-07 15:00 - 16:00' },
    undefined,
    ['Time', 'Mar 7, 2025, 02:00 - 03:00'],
  ],
  [
    'a time in people’s words stays',
    { label: '说明', value: '改到 2025-03-07 15:00' },
    undefined,
    ['Description', '改到 2025-03-07 15:00'],
  ],
  [
    'whether a result is to be accepted',
    { label: '验收设置', value: '需要验收' },
    undefined,
    ['Acceptance', 'Required'],
  ],
  ['nothing', { label: '优先级', value: '' }, undefined, ['Priority', '']],
])('in English: %s', async (_, field, objectType, [label, value]) => {
  await setLocale('en');
  expect(cardFields([field], objectType)).toEqual([{ key: `0:${field.label}`, label, value }]);
});

test('in Simplified Chinese fields stay as the site wrote them, but for its name of the assistant', () => {
  const fields = [FILTER, { label: '通常交给', value: '本机助手' }];
  expect(cardFields(fields, 'skill_suggestion').map(({ value }) => value)).toEqual([FILTER.value, '我的助理']);
});

test('how something repeats goes by when it begins, and whole days by the calendar', () => {
  const repetition = { label: '重复', value: '每周二 04:00' };
  const read = (time: string) => cardFields([{ label: '时间', value: time }, repetition]).map(({ value }) => value);
  expect(read('2027-07-06 04:00 - 05:00')).toEqual(['2027-07-05 16:00 - 17:00', '每周一 16:00']);
  expect(read('2027-07-06')).toEqual(['2027-07-06', '每周二 04:00']);
});

test.each([
  ['完成 3 项任务', 'Complete 3 tasks'],
  ['技能草稿：未命名', 'Skill draft: Untitled'],
  ['技能草稿：周报', 'Skill draft: 周报'],
  ['把「公告」做成技能？', 'Turn “公告” into a skill?'],
  ['公告', 'Announcement'],
  ['关于公告', '关于公告'],
])('a card called %s is called %s in English', async (title, shown) => {
  await setLocale('en');
  expect(cardTitle(title)).toBe(shown);
});

test('a state is translated part by part', async () => {
  await setLocale('en');
  expect(cardStatus('进行中 · 已逾期')).toBe('In progress · Overdue');
});

test('in English an approval is rejected, and a request declined', async () => {
  await setLocale('en');
  const said = (objectType: string) => [tOf(objectType, '拒绝'), cardStatus('已拒绝', objectType)];
  expect(said('approval')).toEqual(['Reject', 'Rejected']);
  expect(said('task_request')).toEqual(['Decline', 'Declined']);
});
