import type { BusinessCardDto, CardActionInput, ConfirmDraftInput, DraftDto } from '@/contracts/cards';
import { lookupTable } from '@/contracts/lookup-table';
import type { RecurrenceScope } from '@/contracts/schedules';

/** Confirming a draft twice is the same write, also after the answer to the first one was lost. */
export const confirmBody = ({ id, targetRevision }: DraftDto): ConfirmDraftInput => ({
  draftId: id,
  actionId: `confirm:${id}`,
  ...(targetRevision !== null && { expectedRevision: targetRevision }),
});

/** Above the places where reasons wait that somebody writes on a card. */
export const reasonPlaces = ({ objectType, objectId }: BusinessCardDto): string => `card ${objectType}:${objectId}`;

/** What a person gave with an action. */
export type ActionInput = { reason?: string; progressPercent?: number; scope?: RecurrenceScope };

export const cardActionBody = (
  { objectType, objectId, revision }: BusinessCardDto,
  action: string,
  actionId: string,
  { reason, progressPercent = 0 }: ActionInput = {},
): Omit<CardActionInput, 'objectType' | 'objectId'> & Pick<BusinessCardDto, 'objectType' | 'objectId'> => ({
  objectType,
  objectId,
  action,
  actionId,
  expectedRevision: revision,
  ...(action === 'update_progress' ? { progressPercent } : reason && { reason }),
});

/** Whether there is more than one that the action could call off. */
export const endsSeries = ({ fields }: BusinessCardDto, action: string): boolean =>
  action === 'cancel' && fields.some(({ label }) => label === '重复');

/**
 * What a press does: an app's task opens in its app, the answer to a question about a skill's draft becomes the card's
 * next note, and everything else is sent and done.
 */
export function cardActionKind(objectType: string, action: string): 'open_app_task' | 'note_answer' | 'post' {
  if (objectType === 'app_task' && action === 'handle') return 'open_app_task';
  return objectType === 'skill_draft' && action === 'edit' ? 'note_answer' : 'post';
}

/** The texts are keys for `t`. */
const CARD_ACTION_DONE = lookupTable({
  'skill_draft:test': '已开始测试，结果会回复在「我的助理」里',
  'skill_draft:finish': '已保存到我的技能',
  'skill_draft:abandon': '已放弃这份草稿',
  'skill_suggestion:accept': '已开始制作技能草稿',
  'skill_suggestion:dismiss': '好的，不再建议这件事',
  'skill_suggestion:snooze': '好的，以后再说',
});

export const cardActionDone = (objectType: string, action: string): string =>
  CARD_ACTION_DONE[`${objectType}:${action}`] ?? '已更新';

/** Whether a guest has told the host something about the meeting that waits for an answer. */
export const hostFeedbackPending = ({ objectType, needsMyAction, thread, actions }: BusinessCardDto): boolean =>
  objectType === 'meeting' &&
  needsMyAction &&
  Boolean(thread?.items.length) &&
  !actions.some(({ key }) => key === 'accept_invitation');

/** The log of an object is written by the site; whatever else stands there was said by people. */
export const threadIsServerText = ({ thread }: BusinessCardDto): boolean => thread?.title === '操作记录';
