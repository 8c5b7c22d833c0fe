import type { Person } from '../enterprise';
import type { Site } from '../site';
import { calendar, greeting, whenIsIt, whoComes, whoIsFree } from './answers/calendar';
import { whereIsFile, whoIs } from './answers/finding';
import type { Question } from './answers/question';
import { progress, tasksDue, whatCame } from './answers/work';
import { answering, saying, simplified } from './language';
import { asksForHelp, type Reply } from './replies';
import { timeIn } from './times';

type Answer = (question: Question) => Reply | string | undefined;

const WISH = new RegExp(
  [
    '约(?!定)|新建|创建|建[一个立]|添加|加[一个到进]|安排[一个和跟]|[改推挪]到|改成|(推迟|延后|取消)(?!了)|提前到|提醒我|写[一封]|订[一个间]',
    "^(hi,? |hey,? |please |(can|could|would|will) (you|we)( please)? |i (want|need|would like) (you )?to |let's )*" +
      '(add|arrange|ask|book|cancel|create|draft|have|invite|make|meet|move|plan|postpone|put|remind|schedule|send|set|write)\\b',
  ].join('|'),
  'i',
);
const QUESTION =
  /[?？]|吗|什么|哪|谁|几|多少|怎么|有没有|看看|查|找[一到]|列出|^(what|when|where|who|which|how|is|are|do|does|did|am|any|show|find|list|tell me)\b|(?<same>.)不\k<same>/i;

const MISSED = saying(
  '错过|漏掉|新消息|未读|找我吗|我不在',
  "missed|unread|new messages?|catch me up|what's new|while i was|anything new",
);

/** Whether somebody wants to know something, rather than to have something done. */
export const isQuestion = (words: string): boolean => QUESTION.test(words) && !WISH.test(words);

/** What is asked for, and who knows it. The first that has an answer gives it. */
const ANSWERS: [words: RegExp, ...answers: Answer[]][] = [
  [saying('进展|进度|准备得|还缺', 'progress|status|on track|going'), progress],
  [saying('有空|空闲|有时间', 'free|available|time for'), whoIsFree],
  [saying('参加|出席|参会|谁会?来', 'attend|attends|attending|joins?|will be at|be there'), whoComes],
  [saying('任务|待办|要做|该做|到期|逾期|过期|截止', 'tasks?|to-?dos?|to do|due|late|overdue|deadlines?'), tasksDue],
  [
    /(文件|文档|材料|方案|流程|手册|纪要|表|稿|图|录音).*(在哪|哪里|哪儿)|找[一到]|\bfind\b|\bwhere\b.*\b(files?|slides|deck|plan|document|report)\b/i,
    whereIsFile,
  ],
  [saying('在哪|哪里|哪儿', 'where'), whenIsIt, whereIsFile],
  [saying('什么时候|几点|哪天|几号|下一?个会', 'when|what time|next meeting'), whenIsIt],
  [
    saying(
      '日程|日历|安排|什么事|会议(?!室)|开会|有会|[么些个]会|忙',
      'calendar|schedule|agenda|meetings?|appointments?|busy|happening|planned|plans|on today|my day',
    ),
    calendar,
  ],
  [saying('谁|哪位|哪些人', 'who|whom'), whoIs],
];

/** What the site knows of what a person asks. */
export function answerTo(site: Site, person: Person, text: string): Reply | undefined {
  const words = simplified(text);
  const question = { site, person, words, time: timeIn(words), tell: answering(text) };
  const given = (answers: Answer[]) => {
    for (const answer of answers) {
      const reply = answer(question);
      if (reply) return typeof reply === 'string' ? { text: reply } : reply;
    }
    return undefined;
  };
  if (MISSED.test(words)) return given([whatCame]);
  if (asksForHelp(words)) return undefined;
  if (isQuestion(words)) return given(ANSWERS.flatMap(([known, ...answers]) => (known.test(words) ? answers : [])));
  return /^(你好|您好|嗨|早|早上好|下午好|hi|hey|hello|good (morning|afternoon))( there)?\P{L}*$/iu.test(words)
    ? given([greeting])
    : undefined;
}
