import { saying } from './language';

/** A deed that somebody asks for: in Chinese anywhere, unless it is done already, in English where the sentence begins. */
const WISH = new RegExp(
  [
    '约(?!定)|新建|创建|建[一个立]|添加|加[一个到进]|安排[一个和跟]|[改推挪]到|改成|(推迟|延后|取消)(?!了)|提前到|提醒我|写[一封]|订[一个间]|告诉|转告|删',
    "^(hi,? |hey,? |please |(can|could|would|will) (you|we)( please)? |i (want|need|would like) (you )?to |let's )*" +
      '(add|arrange|ask|block|book|cancel|create|delete|draft|have|invite|make|mark|meet|message|move|order|plan|postpone|put|remind|reserve|schedule|send|set|share|summari[sz]e|tell(?! me)|translate|write)\\b',
  ].join('|'),
  'i',
);
/**
 * A word that asks or looks something up, a verb doubled around “不”, as in "能不能", or only the name of what one wants to
 * see, as in "明天的会议".
 */
const QUESTION =
  /(^|的)(任务|日程|会议|待办|安排|消息|文件)\P{L}*$|[?？]|吗|什么|哪|谁|几|多少|怎么|如何|有没有|有.*没\P{L}*$|呢\P{L}*$|看看|查|找[一到]|列出|^(my|today's|tomorrow's|and|what|what's|when|where|who|which|how|is|are|do|does|did|am|any|show|find|list|read|tell me)\b|(?<same>.)不\k<same>/iu;

/** What asks for the news. */
export const MISSED = saying(
  '错过|漏掉|新消息|未读|找我吗|我不在',
  "missed|unread|new messages?|catch me up|what's new|while i was|came in|anything new",
);

/** Whether somebody wants to have something done. */
export const isWish = (words: string): boolean => WISH.test(words);

export const isQuestion = (words: string): boolean => (QUESTION.test(words) || MISSED.test(words)) && !isWish(words);

/** Whether somebody only tells how something was, or what they don't want. */
export const isTold = (words: string): boolean =>
  /不想|没空|刚|[完消]了|好(累|烦|无聊)|\b(was|were|had|didn't|don't (want|need|like)|no time)\b/i.test(words);
