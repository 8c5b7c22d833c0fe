import { now, timeOf } from '../moments';
import type { Site } from '../site';
import { isQuestion, MISSED } from '../words/intentions';
import { saying } from '../words/language';
import { type Asked, type Question, questionOf } from '../words/question';
import { today } from '../words/times';
import { dayText } from '../words/wording';
import { whoIsFree } from './answers/availability';
import { calendar, greeting, whenIsIt, whoComes } from './answers/calendar';
import { whereIsFile, whoIs } from './answers/finding';
import { whatCame, whatWaits, whatWasSaid } from './answers/news';
import { progress, tasksDue, tasksOfOthers, whoLeads } from './answers/work';
import { asksForHelp, type Reply } from './replies';

type Answer = (question: Question) => Reply | string | undefined;

const clock: Answer = ({ tell }) => `${dayText(today(), tell)} ${timeOf(now())}`;

/** What is asked for, and who knows it. The first that has an answer gives it. */
const ANSWERS: [words: RegExp, ...answers: Answer[]][] = [
  [/(今天|现在)是?(几|星期几|周几)|\bwhat('s the| is the)? (day|date|time)( is it|\P{L}*$)/iu, clock],
  [saying('进展|进度|准备得|还缺|哪一步', 'progress|status|on track|going|next steps?'), progress],
  [saying('审批|[批定]的|要.{0,2}批|待确认|等我', 'approv\\w*|waiting for me|anything for me|my decision'), whatWaits],
  [saying('有空|空闲|有时间', 'free|available|around|time for'), whoIsFree],
  [saying('参加|出席|参会|谁会?来', "attend|attends|attending|joins?|will be at|be there|who's coming"), whoComes],
  [saying('说了|写了|发了|消息|留言|找我', 'say|says|said|write|wrote|written|messages?|news'), whatWasSaid],
  [
    saying(
      '任务|待办|[要该得]做|要(完成|交)|到期|逾期|过期|截止',
      'tasks?|to-?dos?|to do|do first|to finish|to deliver|hand in|due|late|overdue|deadlines?|working on|urgent|on my plate',
    ),
    tasksOfOthers,
    tasksDue,
  ],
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
  [saying('谁|哪位|哪些人', 'who|whom'), whoLeads, whoIs],
];

export const answersFor = (words: string): Answer[] => {
  if (MISSED.test(words)) return [whatCame];
  return isQuestion(words) ? ANSWERS.flatMap(([known, ...answers]) => (known.test(words) ? answers : [])) : [];
};

/** What the first says that has an answer. */
export function given(question: Question, answers: Answer[]): Reply | undefined {
  for (const answer of answers) {
    const reply = answer(question);
    if (reply) return typeof reply === 'string' ? { text: reply } : reply;
  }
  return undefined;
}

/** What the site knows of what a person asks. */
export function answerTo(site: Site, asked: Asked): Reply | undefined {
  const question = questionOf(site, asked);
  const { words } = question;
  if (!MISSED.test(words) && asksForHelp(words)) return undefined;
  return /^(你好|您好|嗨|早|早晨|早上好|下午好|hi|hey|hello|good (morning|afternoon))( there)?\P{L}*$/iu.test(words)
    ? given(question, [greeting])
    : given(question, answersFor(words));
}
