import { lookupTable } from '@/contracts/lookup-table';
import type { ExecutionCardDto, RunEventDto } from '@/contracts/runs';
import { answerText } from '@/features/messages/answer-text';
import { t, tText } from '@/i18n/locale';
import { inOneLine } from '@/ui';
import { localActivityText } from './desktop/desktop-steps';
import { payloadOf } from './step-payload';

/** The site's name for the desktop worker, which to the person is their assistant. */
const LOCAL_WORKER = '本机助手';

/** Puts the assistant's name in as it is: one with "$&" in it is no pattern. */
export const hideLocalWorker = (text: string, assistantName: string): string =>
  text.replaceAll(LOCAL_WORKER, () => assistantName).replaceAll(t(LOCAL_WORKER), () => assistantName);

/** A worker's name as it shows; empty without one. */
export const workerName = (name: string | null | undefined, assistantName: string): string =>
  tText(hideLocalWorker(name?.trim() ?? '', assistantName)).trim();

/** A text that the site wrote about a piece of work. */
export const workText = (text: string | null | undefined, assistantName: string): string =>
  hideLocalWorker(tText(text), assistantName);

/** The parts that there are, as one line. */
const STATE_TEXT = lookupTable<string>({
  running: '进行中 · {n} 个步骤',
  need_input: '需要补充 · {n} 个步骤',
  completed: '已完成 · {n} 个步骤',
  query_completed: '查询完成 · {n} 个步骤',
  no_match: '查询完成 · 未命中',
  failed: '执行未完成',
  handed_off: '已交接 · {n} 个步骤',
});

type Stage = Pick<ExecutionCardDto, 'state' | 'status'>;

export function stateText({ state, status }: Stage, steps: number, withdrawn = false): string {
  if (status === 'cancelled') return withdrawn ? t('已撤回') : t('已停止');
  return t(STATE_TEXT[state]!, { n: steps });
}

/** Says of a run that has ended or waits who did it and how it went. */
export const headText = (
  card: Stage & Pick<ExecutionCardDto, 'digitalEmployeeName'>,
  steps: number,
  assistantName: string,
  withdrawn = false,
): string => inOneLine(workerName(card.digitalEmployeeName, assistantName), stateText(card, steps, withdrawn));

/** As one line that goes on, whatever the worker ended its sentence with. */
export const ongoing = (text: string): string => `${text.replace(/\s*\n\s*/g, ' ').replace(/[\s。.…！!]+$/, '')}…`;

/** Says of a run under way who is doing what. */
export function runningLine(card: ExecutionCardDto, assistantName: string): string {
  const { digitalEmployeeName, planStep, planTotal, events } = card;
  // What came before an error belongs to an earlier try.
  const sinceRetry = events.slice(events.findLastIndex(({ type }) => type === 'error') + 1);
  const latest = sinceRetry.findLast(({ type, label }) => type !== 'status_change' && label.trim());
  const doing = latest && (localActivityText(latest) ?? stepLabel(latest).trim());
  return inOneLine(
    workerName(digitalEmployeeName, assistantName),
    planStep && planTotal ? t('第 {step}/{total} 步', { step: planStep, total: planTotal }) : '',
    hideLocalWorker(doing || t('正在思考'), assistantName),
  );
}

/** What the worker says in its own words, maybe on several lines. */
export const isSpoken = ({ type }: Pick<RunEventDto, 'type'>): boolean => type === 'note' || type === 'plan';

export const stepLabel = (event: RunEventDto): string =>
  isSpoken(event) ? answerText(event.label) : tText(event.label);

export function stepDetail(event: RunEventDto, hasWebSources: boolean): string {
  const { type, detail } = event;
  if (!detail) return '';
  const { kind } = payloadOf(event);
  // What people, web pages or the person's own company said is no text of the site.
  if (type === 'input_received' || hasWebSources || kind === 'capability_gap' || kind === 'denied') return detail;
  return type === 'auto_selected' ? t(detail) : tText(detail);
}

export type CapsuleTone = 'accent' | 'failed' | 'pending';
export type CapsuleIcon = 'alert' | 'question' | 'bot' | 'handoff' | 'tool' | 'file' | 'sparkles';

const CAPSULE_ICONS = lookupTable<CapsuleIcon>({
  need_input: 'question',
  input_received: 'question',
  auto_selected: 'bot',
  handoff: 'handoff',
  tool_call: 'tool',
  file_generated: 'file',
});

export function capsuleOf({ type, outcome }: RunEventDto): { tone: CapsuleTone; icon: CapsuleIcon } {
  if (outcome === 'failed' || type === 'error') return { tone: 'failed', icon: 'alert' };
  return { tone: type === 'need_input' ? 'pending' : 'accent', icon: CAPSULE_ICONS[type] ?? 'sparkles' };
}

export type KnowledgeSource = { itemId: string; title: string };
export type WebSource = { title: string; link: string };

/** The company's documents that a step rests on. */
export const knowledgeSources = (event: RunEventDto): KnowledgeSource[] =>
  payloadOf(event).sources.flatMap(({ itemId, title }) => (itemId ? { itemId, title: title || t('未命名资料') } : []));

export const webSources = (event: RunEventDto): WebSource[] =>
  payloadOf(event).sources.flatMap(({ link, title }) => (link ? { title: title || link, link } : []));

/** Names the choices of a question: A, B, C. */
export const optionKey = (index: number): string => String.fromCharCode(65 + index);

export const answerOf = (chosen: string | null, written: string): string => chosen ?? written.trim();
