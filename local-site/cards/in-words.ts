import { Assistant } from '../assistant/assistant';
import type { Site } from '../site';
import { isQuestion, isTold } from '../words/intentions';
import { saying } from '../words/language';
import type { Asked } from '../words/question';
import type { Cards, Plan } from './cards';
import { answered, cancelled, invited, moved } from './changed-plans';
import { entry, errand, mail, meeting, offered, planned, plannedAt, reminder, SEVERAL, task, tasks } from './proposals';
import { atAnotherTime, isAboutProposal, isDropped } from './second-thoughts';
import { type Proposal, type Wish, wishOf } from './wish';

/** What people ask for, and what the assistant says before it shows the cards. */
const WISHES: [words: RegExp, propose: (wish: Wish) => Proposal, chinese: string, english: string][] = [
  [/./, answered, '好的，改动列在卡片上。', 'The change is on the card.'],
  [/^(好|可以|行|要|嗯)[的啊呀吧！!。，]*$/, offered, '会议安排好了，确认后会通知参会人。', ''],
  [SEVERAL, tasks, '好的，逐项列好了，可以一次确认。', 'Here they are. You can confirm them all at once.'],
  [/邮件|写信|\b(e-?)?mail\b/i, mail, '邮件拟好了，请过目。', 'Here is the mail. Have a look before it goes out.'],
  [
    saying(
      '[改推挪移延换]到|改成|改期|往[后前][推挪移]|[改换].*时间|推迟|延后|延期|提前(?!.*提醒)',
      'move|postpone|reschedule|push',
    ),
    moved,
    '好的，改动列在卡片上。',
    'The change is on the card.',
  ],
  [saying('取消(?!了)', 'cancel'), cancelled, '请确认是否取消。', 'Please confirm that it is cancelled.'],
  [
    saying('(邀请|叫上).+参加|把.+(加|拉)[到进]', '(add|invite) .+ to'),
    invited,
    '好的，改动列在卡片上。',
    'The change is on the card.',
  ],
  [
    saying('提醒我|叫我[去起开]|记一?下|记住|别忘', "remind me|reminder|note|remember|don't forget"),
    reminder,
    '好的，请确认。',
    'Please confirm.',
  ],
  [
    saying('让|叫|交给|派|提醒', 'ask|have|assign|get|tell|remind'),
    errand,
    '好的，已经拟好，请确认。',
    'Please confirm, and I will pass it on.',
  ],
  [
    saying('[建加派].*任务|^任务', '(add|assign|create|give|make|new|put|set up|write)\\b.*\\b(task|to-?do)'),
    task,
    '好的，已经拟好，请确认。',
    'Here is the task. Please confirm.',
  ],
  [
    saying(
      '(开|安排).*会|订.*会议室|(?<![预大节合制])约',
      '(arrange|book|have|hold|need|organi[sz]e|plan|schedule|set up|want)\\b.*\\b(meeting|call)|meet|book a room',
    ),
    meeting,
    '会议安排好了，确认后会通知参会人。',
    'Here is the meeting. Once you confirm, everybody is invited.',
  ],
  [
    /^(\S+ ){0,3}(meeting|call)( (with|about|on|at|for|today|tomorrow|next)\b|$)/i,
    meeting,
    '',
    'Here is the meeting. Once you confirm, everybody is invited.',
  ],
  [saying('日程|日历', '(in|on|to) my calendar|appointment|event'), entry, '好的，请确认。', 'Please confirm.'],
  [
    /^(let's (have|grab|do) |(please )?(add|block|book|keep|plan|put|reserve|schedule)\b)/i,
    planned,
    '好的，请确认。',
    'Please confirm.',
  ],
  [/./, plannedAt, '要把它记进日程吗？', 'Shall I put it into your calendar?'],
];

/** Lets people ask the assistant for cards in plain words. */
export function takeRequests(site: Site, cards: Cards) {
  const assistant = site.of(Assistant);
  const show = ({ talk, person, tell }: Asked, plans: Plan[], chinese: string, english: string): undefined =>
    void assistant.say(talk, person, { text: tell(chinese, english) }).then(() => {
      for (const plan of plans) cards.propose(talk, person, plan);
    });

  assistant.when(/./, (asked) => {
    const wish = wishOf(site, asked);
    const drafts = isAboutProposal(wish) ? cards.lastProposed(asked.talk) : [];
    const changed = drafts.flatMap((draft) => atAnotherTime(wish, draft) ?? []);
    if (!drafts.length || (!changed.length && !isDropped(wish))) return null;
    for (const draft of drafts) cards.drop(draft);
    if (!changed.length) return { text: wish.tell('好的，不做了。', 'All right, I have dropped it.') };
    return show(asked, changed, '好的，改好了，请确认。', 'I have changed it. Please confirm.');
  });

  for (const [words, propose, ...said] of WISHES)
    assistant.when(words, (asked) => {
      const wish = wishOf(site, asked);
      const isMeant = asked.talk.type === 'assistant' && !isQuestion(wish.words) && !isTold(wish.words);
      const proposal = isMeant ? propose(wish) : [];
      if (typeof proposal === 'string') return { text: proposal };
      return proposal.length ? show(asked, proposal, ...said) : null;
    });
}
