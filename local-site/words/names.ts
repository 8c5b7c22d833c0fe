import type { Person } from '../enterprise';
import { blank } from './times';

/** The given names of those whose address holds the family name, as one writes them in English. */
const GIVEN_NAMES: Record<string, string> = {
  lin: 'Xiaowen',
  chen: 'Zhiyuan',
  wei: 'Jiamin',
  zhou: 'Zixuan',
  song: 'Yutong',
  he: 'Junjie',
  liang: 'Shiya',
  fang: 'Mingzhe',
  xu: 'Anran',
  gao: 'Yuan',
  tang: 'Jiayi',
  qin: 'Chuan',
  luo: 'Jing',
  ye: 'Qing',
  shen: 'Man',
};

/** How people call somebody, in either script. */
function callingOf({ name, email }: Person): RegExp {
  const [address = ''] = email.split('@');
  const family = address[0]!.toUpperCase() + address.slice(1);
  const given = GIVEN_NAMES[address];
  if (!given) return new RegExp(`${email}|\\b${name}\\b|\\b${family}\\b`, 'gi');
  const short = name.length > 2 ? `|${name.slice(1)}` : '';
  // "He" is a name, and "he" is none.
  const latin = `\\b${given} ${family}\\b|\\b${family}( ${given})?\\b${given.length > 4 ? `|\\b${given}\\b` : ''}`;
  const titled = `${name[0]}(总|经理|工|姐|哥)`;
  return new RegExp(`${email}|${name}${short}|${titled}|${latin}`, family.length > 2 ? 'gi' : 'g');
}

/** Whom a sentence names, and the sentence with blanks in their place. */
export function peopleIn(words: string, people: Person[]): { named: Person[]; rest: string } {
  const named = people.filter((person) => callingOf(person).test(words));
  return { named, rest: named.reduce((rest, person) => rest.replace(callingOf(person), blank), words) };
}

const DOES_IT = new RegExp(
  [
    '(让|请|叫|由|交给|派给|提醒)@|给@.*(建|加|派|布置|安排).*(任务|活|事)',
    '\\b(ask|have|for|assign\\w*\\b.* to) @|\\b(tell|remind|get) @ to\\b',
  ].join('|'),
  'i',
);

/** Whether a sentence asks for something that these people are to do, rather than something that concerns them. */
export function areAsked(people: Person[], words: string): boolean {
  const called = people.reduce((rest, person) => rest.replace(callingOf(person), '@'), words);
  return DOES_IT.test(called.replace(/@(\s*(,|and|和|跟|、)*\s*@)+/g, '@'));
}

/** What the company's things are called by those who know another word, most of them in English. */
const CALLED: [otherwise: RegExp, title: string][] = [
  [/\breview/i, '评审'],
  [/\blaunch/i, '新品发布会'],
  [/\brehears/i, '彩排'],
  [/\b(website|homepage)/i, '官网首页'],
  [/\bbudget/i, '预算'],
  [/\binterview/i, '访谈 面试'],
  [/\bcompetit/i, '竞品'],
  [/\bcontract/i, '合同'],
  [/\bsupplier/i, '供应商'],
  [/\bslides|\bdeck|ppt/i, 'pptx'],
  [/\bfloor ?plan/i, '平面图'],
  [/\bweekly/i, '周报周会'],
  [/\brequirement/i, '需求'],
  [/\bdentist/i, '牙科'],
  [/\b(vacation|holiday|leave)\b|休假|放假/i, '年假'],
  [/\bcopy\b/i, '文案'],
  [/\bmanual/i, '手册'],
  [/\broadmap/i, '路线图'],
  [/\bmarketing|\bsales/i, '市场'],
  [/\bproduct\b/i, '产品'],
  [/\bbackend/i, '后端'],
  [/\bfrontend/i, '前端'],
  [/\b(tests?|testing|qa)\b/i, '测试'],
  [/\b(engineer|develop)/i, '研发'],
  [/\bfinance|\bexpenses/i, '财务'],
  [/\bhr\b|\bhuman resources/i, '人事'],
  [/\bdesign/i, '设计'],
];

/** What says nothing of which one is meant. */
const COMMON = /会议室?|文件|资料/g;

/** How much of a title a sentence says, in pairs of characters and in Latin words. The end names the thing itself. */
function likeness(words: string, title: string): number {
  const said = CALLED.reduce(
    (text, [otherwise, title]) => (otherwise.test(words) ? `${text} ${title}` : text),
    words.replace(COMMON, ' '),
  );
  const pieces = [...title.toLowerCase().matchAll(/(?=(\p{Script=Han}{2}|\b[a-z]{3,}))/gu)].map(([, piece]) => piece!);
  const found = [...new Set(pieces)].filter((piece) => said.toLowerCase().includes(piece));
  return found.length + (found.length && found.at(-1) === pieces.at(-1) ? 0.5 : 0);
}

/** Those whose titles a sentence says most of. */
export function bestOf<Item>(items: readonly Item[], words: string, titleOf: (item: Item) => string): Item[] {
  const marks = items.map((item) => likeness(words, titleOf(item)));
  const best = Math.max(1, ...marks);
  return items.filter((_, index) => marks[index] === best);
}
