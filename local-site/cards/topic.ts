import { BLANK, blank } from '../words/times';

/** What begins a wish, and isn't what it is about. */
const COMMANDS = [
  /(?<=^|[　，。,\s])(请|帮我|麻烦你?|能不能|可以|我?想要?|我要)*(新建|创建|建立?|添加|加|安排|约|订|派|开|写|发|提醒我|叫我|记得)?([一二两三四五几\d]*[个张条项场封])?(任务|日程|会议室?|会|邮件|提醒|活)?(说|告诉[他她])?(一下)?/gu,
  /加?(到|进)我?的?(日程|日历|任务)[里上中]?|的(任务|会议?室?|日程|邮件)(?=[　。！？\s]*$)/g,
  /^(hi|hey|please|can you|could you|would you|i want to|i need to|i'd like to|let's|[,\s])*\b(add|arrange|ask|assign|block|book|create|draft|have|keep|make|meet|organi[sz]e|plan|put|remind( me)?|reserve|schedule|send|set( up)?|write)?([\s　]+(a|an|the|another|new|quick|short|two|three|several|\d+))*(^(meeting|task|to-?do|appointment|reminder)|[\s　]+(meeting|call|room|tasks?|to-?dos?|event|appointment|reminder|entry|(e-?)?mail))?(?=[\s　:]|$)/i,
  /\b(to|in|on) my (calendar|schedule|tasks|to-?do list)\b/i,
];

/** What led to a time or a name that is taken out. */
const CONNECTIONS =
  /(?<=　)(之前|以前|前)|(和|跟|与|同|给|让|请|叫|、)(?=　)|\b(by|before|on|at|from|until|with|for|to|and)\s+(?=　)|(for )?\b\d+ people\b|每个?[天月]|每(?=　)|\bevery( ?day| week| month)?\b/gi;

const LOOSE_ENDS =
  /^([\s，。、,.?？!！:：的把要去在和跟与]|(to|about|for|on|with|called|titled|regarding|that|the|a|an|my|and)\s)+|([\s，。、,.?？!！]|\s(to|about|for|on|with|and))+$/gi;

export const capital = (text: string): string => text.slice(0, 1).toUpperCase() + text.slice(1);

/**
 * What a wish is about, as it was written: what stands in quotation marks or behind a colon, or else what is left of
 * the sentence. In `rest` blanks stand for what is understood otherwise, such as the time.
 */
export function topicOf(text: string, rest: string): string {
  const quoted = /[「“"](.+?)[」”"]/.exec(text)?.[1];
  if (quoted) return quoted.trim();
  const colon = rest.search(/[：:]/) + 1;
  const commands = colon ? [] : COMMANDS;
  const left = commands.reduce((words, known) => words.replace(known, blank), rest.replace(CONNECTIONS, blank));
  const written = left.replace(/./gs, (letter, index) => (letter === BLANK || index < colon ? BLANK : text[index]!));
  const topic = written
    .replace(/(?<=\p{Script=Han})　+(?=\p{Script=Han})/gu, '')
    .replace(/[\s　]+/g, ' ')
    .replace(LOOSE_ENDS, '');
  return capital(topic);
}
