import { Assistant } from '../assistant/assistant';
import { saying } from '../assistant/language';
import { isQuestion } from '../assistant/questions';
import type { Site } from '../site';
import type { Cards } from './cards';
import { cancelled, moved } from './changed-meetings';
import { entry, errand, mail, meeting, offered, planned, reminder, SEVERAL, task, tasks } from './proposals';
import { type Proposal, type Wish, wishOf } from './wish';

/** What people ask for, and what the assistant says before it shows the cards. */
const WISHES: [words: RegExp, propose: (wish: Wish) => Proposal, chinese: string, english: string][] = [
  [/^(好|可以|行|要|嗯)[的啊呀吧！!。，]*$/, offered, '会议安排好了，确认后会通知参会人。', ''],
  [SEVERAL, tasks, '好的，逐项列好了，可以一次确认。', 'Here they are. You can confirm them all at once.'],
  [/邮件|写信|\b(e-?)?mail\b/i, mail, '邮件拟好了，请过目。', 'Here is the mail. Have a look before it goes out.'],
  [
    saying('[改推挪移延换]到|改成|推迟|延后|延期|提前(?!.*提醒)', 'move|postpone|reschedule|push'),
    moved,
    '好的，改动列在卡片上。',
    'The change is on the card.',
  ],
  [saying('取消.*会|会.*取消', 'cancel'), cancelled, '请确认是否取消。', 'Please confirm that it is cancelled.'],
  [saying('提醒我|叫我', 'remind me'), reminder, '好的，请确认。', 'Please confirm.'],
  [
    saying('让|叫|交给|派给', 'ask|have|assign'),
    errand,
    '好的，已经拟好，请确认。',
    'Please confirm, and I will pass it on.',
  ],
  [
    saying('[建加派].*任务|^任务', 'task|to-?do'),
    task,
    '好的，已经拟好，请确认。',
    'Here is the task. Please confirm.',
  ],
  [
    saying('(开|安排).*会|订.*会议室|(?<![预大节合制])约', 'meeting|meet|call|book a room'),
    meeting,
    '会议安排好了，确认后会通知参会人。',
    'Here is the meeting. Once you confirm, everybody is invited.',
  ],
  [saying('日程|日历', 'calendar|appointment|event'), entry, '好的，请确认。', 'Please confirm.'],
  [/^(please )?(add|book|plan|put|schedule)\b/i, planned, '好的，请确认。', 'Please confirm.'],
  [/任务/, task, '好的，已经拟好，请确认。', ''],
];

/** Lets people ask the assistant for cards in plain words. */
export function takeRequests(site: Site, cards: Cards) {
  const assistant = site.of(Assistant);
  for (const [words, propose, ...said] of WISHES)
    assistant.when(words, ({ talk, person, text }) => {
      const wish = wishOf(site, { talk, person, text });
      const proposal = talk.type === 'assistant' && !isQuestion(wish.words) ? propose(wish) : [];
      if (typeof proposal === 'string') return { text: proposal };
      if (!proposal.length) return null;
      void assistant.say(talk, person, { text: wish.tell(...said) }).then(() => {
        for (const plan of proposal) cards.propose(talk, person, plan);
      });
      return undefined;
    });
}
