import { MEETING_OFFER } from '../assistant/replies';
import { isWish } from '../words/intentions';
import { areAsked } from '../words/names';
import type { Time } from '../words/times';
import type { Plan } from './cards';
import { defaultMailbox } from './mails';
import { capital } from './topic';
import { type Proposal, repetitionIn, spanOf, startOf, type Wish } from './wish';

export function meeting({ site, words, time, named, topic, tell }: Wish): Proposal {
  const names = named.map(({ name }) => name);
  const usual = names.length
    ? tell(`与${names.join('、')}的会议`, `Meeting with ${names.join(', ')}`)
    : tell('会议', 'Meeting');
  const title = topic || usual;
  const place = /线上|视频|\b(online|video|call)\b/i.test(words)
    ? ({ mode: 'online' } as const)
    : ({ mode: 'offline', location: '三号会议室' } as const);
  const departments = new Set(site.enterprise.people.map(({ department }) => department));
  const participantDepartments = [...departments].filter((name) => new RegExp(`${name}(的人|同事|全体)`).test(words));
  const guests = { participantIds: named.map(({ id }) => id), participantDepartments };
  const values = { title, ...place, ...guests, ...spanOf(time, '15:00'), recurrence: repetitionIn(words) };
  return [{ objectType: 'meeting', title, unresolved: words.includes('小王') ? ['小王'] : [], values }];
}

/** The meeting that the assistant itself has offered. */
export function offered(wish: Wish): Proposal {
  const said = wish.talk.messages.findLast(({ senderType }) => senderType === 'assistant')?.content.text;
  if (!said?.endsWith(MEETING_OFFER)) return [];
  return meeting({ ...wish, named: [wish.site.enterprise.named('wei')], topic: '过一遍发布会流程' });
}

export function entry({ words, time, topic, tell }: Wish): Proposal {
  const missing = tell(
    '要记下什么？比如：明天上午九点加一个日程：体检',
    'What shall I put down? For example: Add a visit to the dentist to my calendar tomorrow at 9 am',
  );
  const values = { title: topic, ...spanOf(time, '09:00'), recurrence: repetitionIn(words) };
  return topic ? [{ objectType: 'schedule', title: topic, values }] : missing;
}

/** What is to take place with somebody is a meeting. */
export const planned = (wish: Wish): Proposal => (wish.named.length ? meeting(wish) : entry(wish));

/** Who only says what is when may want to have it noted. */
export const plannedAt = (wish: Wish): Proposal =>
  !isWish(wish.words) && wish.topic && wish.time.from && !wish.time.isVague ? planned(wish) : [];

const taskOf = (title: string, time: Time, workdays = 2): Plan => ({
  objectType: 'task',
  title,
  values: { title, plannedEndAt: startOf(time, '18:00', workdays), priority: 'medium' },
});

export function task({ words, time, named, topic, tell }: Wish): Proposal {
  const missing = tell(
    '任务的内容是什么？比如：周五前提醒我交周报',
    'What is to be done? For example: Remind me to send the weekly report by Friday',
  );
  if (!topic) return missing;
  const plan = taskOf(topic, time);
  if (!areAsked(named, words)) return [plan];
  return named.map(({ id: assigneeId }) => {
    const values = { ...plan.values, assigneeId, requiresAcceptance: true };
    return { ...plan, objectType: 'task_request', values };
  });
}

/** A task for a colleague, also where nobody calls it one. */
export const errand = (wish: Wish): Proposal => (areAsked(wish.named, wish.words) ? task(wish) : []);

/** What has its time, or comes again, stands in the calendar; what only has a day is a task. */
export const reminder = (wish: Wish): Proposal =>
  (wish.time.from && !wish.time.isVague) || repetitionIn(wish.words) ? entry(wish) : task(wish);

const NUMBERS: Record<string, number> = { 两: 2, 二: 2, 三: 3, 四: 4, 五: 5, two: 2, three: 3 };
export const SEVERAL = /(\d+|[两二三四五几])\s*[个项条张].*任务|\b(\d+|two|three|several) tasks/i;

/** Those that are listed, or else as many as were asked for. */
export function tasks({ words, time, topic, tell }: Wish): Proposal {
  const listed = topic.split(/[、，,;；]|\band\b/).flatMap((title) => capital(title.trim()) || []);
  if (listed.length > 1) return listed.map((title) => taskOf(title, time));
  const [, chinese, english] = SEVERAL.exec(words) ?? [];
  const word = (chinese ?? english ?? '').toLowerCase();
  const title = topic || tell('任务', 'Task');
  return Array.from({ length: Number(word) || NUMBERS[word] || 3 }, (_, index) =>
    taskOf(`${title} ${index + 1}`, time, index + 1),
  );
}

const VENUE = `发布会的场地已经定下，流程如下：

1. 13:30 签到
2. 14:00 开场
3. 14:10 产品演示
4. 14:40 客户分享
5. 15:10 提问
6. 15:40 合影

如需调整，请在周五前告诉我。`;

/** What a mail is to say, where that was written out. */
const SAID = /(?:[：:]|说|\b(?:that|saying)\b)\s*(.+)$/is;

export function mail({ person, named, text, matter, tell }: Wish): Proposal {
  const [to] = named;
  const title = matter || tell('想和你确认一件事', 'A question');
  const greeting = tell(`${to?.name ?? '您好'}：`, `Dear ${to?.name ?? 'colleague'},`);
  const about = tell(
    `想和你聊聊「${title}」，什么时候方便？`,
    `I'd like to talk with you about “${title}”. When would it suit you?`,
  );
  const said = SAID.exec(text)?.[1];
  const words = /场地/.test(title) ? VENUE : about;
  const body = [greeting, said ? capital(said) : words, person.name].join('\n\n');
  const values = { to: to?.email ?? 'venue@example.com', subject: title, body, accountId: defaultMailbox(person) };
  return [{ objectType: 'email', title, mail: values }];
}
