import type { MeetingTaskDraft, MinutesContent, TranscriptSegmentDto } from '@/contracts/meeting-records';
import type { Person } from '../enterprise';
import { workday } from '../moments';
import { answering } from '../words/language';

/** By which words the assistant knows what a line is about; everything else is the summary. */
const SECTIONS: [keyof MinutesContent, RegExp][] = [
  ['actionItems', /我来|我负责|\bI'll\b/],
  ['risks', /风险|担心|来不及|\b(risk|worried)\b/i],
  ['decisions', /决定|确定|定下|\b(agreed|decided)\b/i],
  ['nextSteps', /下周|下一步|之前|\bnext (step|week)\b/i],
];

export function minutesOf(said: readonly Pick<TranscriptSegmentDto, 'speaker' | 'text'>[]): MinutesContent {
  const content: MinutesContent = { summary: '', decisions: '', actionItems: '', risks: '', nextSteps: '', notes: '' };
  for (const { speaker, text } of said) {
    const section = SECTIONS.find(([, words]) => words.test(text))?.[0];
    const tell = answering(text);
    const taken = text.replace(/^(我(来|负责)|I'll )/, '');
    if (section) content[section] += `- ${speaker ?? '某位参会人'}${tell('：', ': ')}${taken}\n`;
    else content.summary += tell('', content.summary && ' ') + text;
  }
  return content;
}

/** The items of the minutes that somebody took on, as drafts of tasks. */
export function taskDraftsOf({ actionItems }: MinutesContent, people: readonly Person[]): MeetingTaskDraft[] {
  return actionItems
    .split('\n')
    .filter((line) => line.trim() !== '')
    .map((line, index) => {
      const sourceQuote = line.replace(/^[-•*]\s+/, '');
      const [who = '', what] = sourceQuote.split(/：|: /);
      const [title = ''] = (what ?? who).split(/[，。]|\.$/);
      return {
        key: `draft-${index + 1}`,
        title: title.slice(0, 1).toUpperCase() + title.slice(1),
        description: '',
        completionCriteria: answering(title)('事项已完成并同步相关方', 'Done, and everybody concerned knows'),
        plannedStartAt: null,
        plannedEndAt: workday(index + 2),
        assigneeEmployeeId: people.find(({ name }) => name === who)?.id ?? null,
        priority: 'medium',
        requiresAcceptance: false,
        sourceQuote,
      };
    });
}
