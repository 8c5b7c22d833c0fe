import type { DraftEditValues } from '@/contracts/drafts';
import { Assistant } from '../assistant/assistant';
import { replyTo } from '../assistant/replies';
import type { Talk } from '../chats/talks';
import type { Person } from '../enterprise';
import { Meetings } from '../meetings/meetings';
import { workday } from '../moments';
import type { Site } from '../site';
import type { Cards, Plan } from './cards';
import { wallClock } from './kinds';
import { defaultMailbox } from './mails';

type Asked = { talk: Talk; person: Person; text: string };

/** What stands in quotation marks or behind a colon; a text without either is taken as it is meant here. */
const subjectOf = (text: string, otherwise: string): string =>
  (/[「“"](.+?)[」”"]/.exec(text)?.[1] ?? /[：:]\s*(.+)$/s.exec(text)?.[1] ?? otherwise).trim();

const span = (days: number, from: string, to: string): DraftEditValues => ({
  startAt: wallClock(workday(days, from)),
  endAt: wallClock(workday(days, to)),
});

const NUMBERS: Record<string, number> = { 两: 2, 二: 2, 三: 3, 几: 3, 四: 4, 五: 5, several: 3, three: 3 };

/**
 * Lets people ask the assistant for cards in plain words: a task, one for a colleague, several at once, a meeting, an
 * entry in the calendar, a mail; and a change to the next meeting that they hold, or its end.
 */
export function takeRequests(site: Site, cards: Cards) {
  const assistant = site.of(Assistant);
  const others = ({ person, text }: Asked) =>
    site.enterprise.people.filter(({ id, name }) => id !== person.id && text.includes(name));
  const meetingOf = (person: Person) =>
    site
      .of(Meetings)
      .of(person)
      .findLast(({ hostId, status }) => hostId === person.id && status === 'scheduled');

  /** Says something first, as long as that takes, and then shows the cards. */
  const prepare = (words: RegExp, said: string, plansOf: (asked: Asked) => Plan[]) =>
    assistant.when(words, (asked) => {
      const plans = asked.talk.type === 'assistant' ? plansOf(asked) : [];
      if (!plans.length) return replyTo(asked.text);
      void assistant.say(asked.talk, asked.person, { text: said }).then(() => {
        for (const plan of plans) cards.propose(asked.talk, asked.person, plan);
      });
    });

  const task = (title: string, days = 2): Plan => ({
    objectType: 'task',
    title,
    values: { title, plannedEndAt: wallClock(workday(days)), priority: 'medium' },
  });

  prepare(
    /(\d+|[两二三四五几])\s*[个项条张].*任务|(\d+|several|three) tasks/i,
    '好的，逐项列好了，可以一次确认。',
    ({ text }) => {
      const word = /\d+|[两二三四五几]|several|three/i.exec(text)?.[0].toLowerCase() ?? '';
      const count = Number(word) || NUMBERS[word] || 3;
      return Array.from({ length: count }, (_, index) =>
        task(`${subjectOf(text, '发布会准备')} ${index + 1}`, index + 1),
      );
    },
  );

  prepare(/邮件|写信|e-?mail/i, '邮件拟好了，请过目。', (asked) => {
    const { person, text } = asked;
    const [to] = others(asked);
    const subject = subjectOf(text, '发布会场地确认');
    const body = [
      `${to?.name ?? '您好'}：`,
      '',
      '发布会的场地已经定下，流程如下：',
      '',
      '1. 13:30 签到',
      '2. 14:00 开场',
      '3. 14:10 产品演示',
      '4. 14:40 客户分享',
      '5. 15:10 提问',
      '6. 15:40 合影',
      '',
      '如需调整，请在周五前告诉我。',
      '',
      person.name,
    ].join('\n');
    const mail = { to: to?.email ?? 'venue@example.com', subject, body, accountId: defaultMailbox(person) };
    return [{ objectType: 'email', title: subject, mail }];
  });

  prepare(/改到|推迟|延后|\b(move|postpone)\b/i, '好的，改动列在卡片上。', ({ person }) => {
    const meeting = meetingOf(person);
    if (!meeting) return [];
    const { id: objectId, title, revision: targetRevision, location, participants } = meeting;
    const participantIds = participants.map(({ employeeId }) => employeeId);
    const values = { title, location: location ?? '', participantIds, ...span(4, '16:00', '17:30') };
    return [{ objectType: 'meeting', operation: 'modify', objectId, title, targetRevision, values }];
  });

  prepare(/取消.*会|\bcancel\b.*meeting/i, '请确认是否取消。', ({ person }) => {
    const meeting = meetingOf(person);
    if (!meeting) return [];
    const { id: objectId, title, revision: targetRevision, startAt, endAt } = meeting;
    const values = { title, startAt: wallClock(startAt), endAt: wallClock(endAt) };
    return [{ objectType: 'meeting', operation: 'cancel', objectId, title, targetRevision, values }];
  });

  prepare(/(约|开|安排).*会|\bmeeting\b/i, '会议安排好了，确认后会通知参会人。', (asked) => {
    const title = subjectOf(asked.text, '发布会进展同步');
    const participantIds = others(asked).map(({ id }) => id);
    const unresolved = asked.text.includes('小王') ? ['小王'] : [];
    const values = {
      title,
      mode: 'offline',
      location: '三号会议室',
      participantIds,
      ...span(1, '15:00', '16:00'),
    } as const;
    return [{ objectType: 'meeting', title, unresolved, values }];
  });

  prepare(/日程|日历|calendar/i, '好的，请确认。', ({ text }) => {
    const title = subjectOf(text, '准备发布会演示稿');
    return [{ objectType: 'schedule', title, values: { title, ...span(1, '09:00', '10:30') } }];
  });

  prepare(/任务|\btask\b/i, '好的，已经拟好，请确认。', (asked) => {
    const title = subjectOf(asked.text, '整理发布会问答');
    const [assignee] = others(asked);
    const plan = task(title);
    if (!assignee) return [plan];
    const values = { ...plan.values, assigneeId: assignee.id, requiresAcceptance: true };
    return [{ objectType: 'task_request', title, values }];
  });
}
