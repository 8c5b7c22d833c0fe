import { DAYS, worksInEnglish } from '../company';
import type { Person } from '../enterprise';
import { weekdayInWords } from '../moments';

/** What people on the phone say, one after the other and over again. */
const CHINESE = [
  '评审的材料我看过了，第二部分可以再短一点。',
  '好，那我把竞品那一页放到附录里。',
  `演示环境${weekdayInWords(DAYS.review)}之前能准备好吗？`,
  '可以，接口文档今晚先发一版，你先看鉴权那一节。',
  '发布会的流程还要再对一遍，产品演示压到十五分钟以内。',
  '没问题，彩排的时候我们按这个时间走。',
];
const ENGLISH = [
  'I went through the plan for the launch. The welcome could be shorter.',
  'Fine, I cut it down to five minutes.',
  'Can we try the sound before the guests come in?',
  'Yes, the hall is ours from noon. I tell the technicians.',
  'How many phones do we need at the tables?',
  'Six, two for each table.',
];

/** Everybody speaks the language that they work in. */
export function lineOf(speaker: Person, index: number): string {
  const lines = worksInEnglish(speaker) ? ENGLISH : CHINESE;
  return lines[index % lines.length]!;
}

/** What is agreed on with each second line. */
const AGREED = ['评审材料的竞品部分移到附录', '接口文档今晚发出，先看鉴权一节', '发布会的产品演示压到十五分钟以内'];
const AGREED_IN_ENGLISH = [
  'The welcome takes five minutes.',
  'The sound is tried at noon.',
  'Six phones lie on the tables.',
];

/** What came out of a call of so many lines; null for nothing. */
export function outcomeOf(caller: Person, lines: number): string | null {
  const agreed = (all: string[]) => all.slice(0, Math.floor(lines / 2));
  if (worksInEnglish(caller)) return agreed(AGREED_IN_ENGLISH).join(' ') || null;
  return agreed(AGREED).join('；') || null;
}
