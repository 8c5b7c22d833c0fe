import type { CardField } from '@/contracts/cards';
import { spanOf, timesText } from '@/features/work/days/written-times';
import { onOwnClock, repetitionText } from '@/features/work/repetition/repetition-text';
import { isWrittenLocale, t, tOf, tText } from '@/i18n/locale';

// The site writes its cards in Simplified Chinese. Of what it writes, some is its own and is translated; the rest are
// people's words and names, which stay as they are.

const PLAIN_VALUE_LABELS = [
  '优先级',
  '验收设置',
  '范围',
  '提示',
  '会议形式',
  '执行计划',
  '当前进度',
  '待补充',
  '审批模板',
  '发送结果',
  '上次发送',
];
const LIST_VALUE_LABELS = ['参会人', '参会部门', '公告对象', '群成员', '抄送'];
const FIXED_VALUE_LABELS = ['执行内容', '数字员工'];

/** A row of a card, with a key that is the same in every language. */
export type ShownField = CardField & { key: string };

/** Translates a text piece by piece. */
const inPieces = (text: string, separator: string, joint = separator, objectType?: string): string =>
  text
    .split(separator)
    .map((piece) => tOf(objectType, piece))
    .join(joint);

const listText = (value: string): string => inPieces(value, '、', t('、'));

export function cardFields(fields: readonly CardField[], objectType?: string): ShownField[] {
  const hasFilter = fields.some(({ label }) => label === '筛选');
  return inOwnTime(fields).map((field, index) => ({
    key: `${index}:${field.label}`,
    ...(isWrittenLocale() ? asWritten(field, objectType) : translated(field, objectType, hasFilter)),
  }));
}

const isRepetition = ({ label }: CardField): boolean => label === '重复' || label === '执行频率';

/** The fields with all times as the reader's clock shows them; how something repeats goes by when it begins. */
function inOwnTime(fields: readonly CardField[]): CardField[] {
  const time = fields.find(({ label }) => label === '时间');
  const start = time ? (spanOf(time.value)?.start ?? null) : new Date();
  return fields.map((field) => {
    const { value } = field;
    return { ...field, value: isRepetition(field) ? onOwnClock(value, start) : timesText(value) };
  });
}

const isUsualHelper = ({ label }: CardField, objectType?: string): boolean =>
  objectType === 'skill_suggestion' && label === '通常交给';

/** The site has a name of its own for the assistant on the person's computer. */
const helperText = (value: string): string =>
  value.includes('本机助手') ? value.replaceAll('本机助手', t('我的助理')) : tText(value);

const asWritten = (field: CardField, objectType?: string): CardField =>
  isUsualHelper(field, objectType) ? { ...field, value: helperText(field.value) } : field;

function translated(field: CardField, objectType: string | undefined, hasFilter: boolean): CardField {
  const { label, value } = field;
  if (objectType === 'skill_draft' && label === '正文') return { label: t('说明正文'), value: lengthText(value) };
  if (objectType === 'skill_draft' && label === '测试') return { label: t('测试'), value: listText(value) };
  const isHelper = isUsualHelper(field, objectType);
  return { label: tText(label), value: isHelper ? helperText(value) : valueText(field, hasFilter) };
}

function lengthText(value: string): string {
  const [, count] = /^(\d+) 字$/.exec(value) ?? [];
  return count ? t('{n} 字', { n: Number(count) }) : tText(value);
}

function valueText(field: CardField, hasFilter: boolean): string {
  const { label, value } = field;
  const isPlain = PLAIN_VALUE_LABELS.includes(label) || /^第 \d+ 项$/.test(label) || (label === '说明' && hasFilter);
  if (isPlain) return listedNumbers(tText(value));
  if (isRepetition(field)) return listedNumbers(repetitionText(value));
  if (LIST_VALUE_LABELS.includes(label)) return listText(value);
  if (FIXED_VALUE_LABELS.includes(label)) return value && t(value);
  if (label === '筛选') return filterLine(value);
  return label === '审批流程' ? inPieces(value, ' → ') : value;
}

/** Numbers and times that stand in a row. */
const listedNumbers = (text: string): string => text.replace(/(?<=\d)、(?=\d)/g, t('、'));

const WEEKDAY_LIST_PATTERN = /^周[一二三四五六日](、[一二三四五六日])*$/;

/** Cuts a filter at its commas, but neither inside 「」 nor between the days of 周一、三、五. */
function filterParts(value: string): string[] {
  const parts: string[] = [];
  let depth = 0;
  for (const piece of value.split('、')) {
    const last = parts.at(-1) ?? '';
    const isNextDay = /^[一二三四五六日]$/.test(piece) && WEEKDAY_LIST_PATTERN.test(last);
    if (parts.length && (depth > 0 || isNextDay)) parts[parts.length - 1] = `${last}、${piece}`;
    else parts.push(piece);
    for (const quote of piece.match(/[「」]/g) ?? []) depth = Math.max(0, depth + (quote === '「' ? 1 : -1));
  }
  return parts;
}

const filterLine = (value: string): string =>
  filterParts(value)
    .map((part) => (WEEKDAY_LIST_PATTERN.test(part) ? weekdaysText(part) : tText(part)))
    .join(t('、'));

const weekdaysText = (list: string): string =>
  [...list.slice(1).replaceAll('、', '')].map((day) => tText(`周${day}`)).join(t('、'));

/** Asked before an entry of one's own leaves the calendar. */
export const cancelQuestion = (): string => t('取消后，该日程将从你的日历中移除。确认取消？');

/** A state and what is to be added to it, as in "In progress · overdue". */
export const cardStatus = (label: string, objectType?: string): string => inPieces(label, ' · ', ' · ', objectType);

const FIXED_TITLE_PATTERN = /^(未命名|公告|群聊|(完成|取消) \d+ 项(任务|日程|会议))$/;
const TITLE_TEMPLATES = [
  { pattern: /^技能草稿：(.+)$/s, text: '技能草稿：{name}', name: 'name' },
  { pattern: /^把「(.+)」做成技能？$/s, text: '把「{title}」做成技能？', name: 'title' },
];

export function cardTitle(title: string): string {
  if (FIXED_TITLE_PATTERN.test(title)) return tText(title);
  for (const { pattern, text, name } of TITLE_TEMPLATES) {
    const part = pattern.exec(title)?.[1];
    if (part) return t(text, { [name]: part === '未命名' ? tText(part) : part });
  }
  return title;
}
