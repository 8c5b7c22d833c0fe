import { z } from 'zod';
import { filledText, jsonObject } from '@/contracts/primitives';

// What the assistant's language model answers in one turn. A model doesn't always write the record exactly, so it is
// read forgivingly in the ways told here, and strictly beyond them.

export const ActionIntentType = z.enum([
  'ask_clarification',
  'query_my_schedule',
  'query_team_member_work',
  'query_approval_records',
  'query_enterprise_knowledge',
  'query_approval_detail',
  'query_meeting_attendance',
  'query_my_files',
  'query_conversation_messages',
  'query_web',
  'create_self_schedule_card',
  'modify_self_schedule_card',
  'cancel_self_schedule_card',
  'create_task_request_card',
  'create_task_card',
  'modify_task_card',
  'cancel_task_card',
  'handle_task_request_card',
  'create_meeting_card',
  'modify_meeting_card',
  'cancel_meeting_card',
  'create_group_chat_card',
  'update_draft_card',
  'supersede_draft_card',
  'create_meeting_after_confirm',
  'send_task_request_after_confirm',
  'accept_task_request',
  'submit_task_feedback_or_rejection',
  'resubmit_task_request',
  'withdraw_task_request',
  'submit_task_progress_or_completion',
  'decide_task_acceptance',
  'accept_meeting_invitation',
  'submit_meeting_feedback',
  'send_relay_message',
  'broadcast_message',
  'create_email_card',
  'delegate_work',
  'redirect_delegation',
  'skill_draft_start',
  'skill_draft_update',
  'skill_draft_finish',
  'create_automation_card',
  'create_approval_card',
  'handle_approval_card',
  'confirm_pending_drafts',
  'cancel_many',
  'complete_many',
  'no_action',
]);
export type ActionIntentType = z.infer<typeof ActionIntentType>;

/** The intents that make a card out of their payload. */
export const CARD_CREATING_INTENTS: ActionIntentType[] = [
  'create_self_schedule_card',
  'create_task_card',
  'create_task_request_card',
  'create_approval_card',
  'create_automation_card',
  'create_group_chat_card',
  'send_relay_message',
  'broadcast_message',
  'delegate_work',
  'create_email_card',
  'create_meeting_card',
];

const looseBoolean = z.boolean().or(z.stringbool({ truthy: ['true', '1'], falsy: ['false', '0'], case: 'sensitive' }));

export const ActionIntent = z.object({
  type: ActionIntentType,
  requires_user_confirmation: looseBoolean.default(true),
  target_card_id: z.string().default(''),
  request_id: z.string().default(''),
  expected_revision: z.string().or(z.number()).default(''),
  action_id: z.string().default(''),
  replaces_pending_card: looseBoolean.default(true),
  payload: jsonObject.catch(() => ({})),
});
export type ActionIntent = z.infer<typeof ActionIntent>;

type Fields = Record<string, unknown>;

const isFields = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

function fieldsFromJson(text: string): Fields | undefined {
  try {
    const value: unknown = JSON.parse(text);
    return isFields(value) ? value : undefined;
  } catch {
    return undefined;
  }
}

/** Moves what the model wrote beside an empty payload into it. */
function gatherPayload(intent: Fields): Fields {
  const creating = CARD_CREATING_INTENTS.some((type) => type === intent.type);
  if (!creating || (isFields(intent.payload) && Object.keys(intent.payload).length > 0)) return intent;
  const strays = Object.entries(intent).filter(
    ([key, value]) => !Object.hasOwn(ActionIntent.shape, key) && value != null,
  );
  if (strays.length === 0) return intent;
  const own = Object.entries(intent).filter(([key]) => Object.hasOwn(ActionIntent.shape, key));
  return { ...Object.fromEntries(own), payload: Object.fromEntries(strays) };
}

/** Takes out of the payload what belongs beside it; a value that stands there already wins. */
function liftFromPayload(intent: Fields): Fields {
  if (!isFields(intent.payload)) return intent;
  const { target_card_id, replaces_pending_card, ...payload } = intent.payload;
  const lifted: Fields = { ...intent, payload };
  for (const [key, value] of Object.entries({ target_card_id, replaces_pending_card })) {
    if (value !== undefined && (lifted[key] == null || lifted[key] === '')) lifted[key] = value;
  }
  return lifted;
}

/** Prepares whatever the model wrote for an intent to be read as an `ActionIntent`. */
export function looseIntent(value: unknown): unknown {
  if (typeof value === 'string' && value) return { type: value };
  if (!isFields(value)) return value;
  const payload = typeof value.payload === 'string' ? fieldsFromJson(value.payload) : undefined;
  return liftFromPayload(gatherPayload(payload ? { ...value, payload } : value));
}

export const MAX_TURN_INTENTS = 8;

function looseIntents(value: unknown): unknown[] {
  const items = Array.isArray(value) ? value : [value];
  return items
    .map(looseIntent)
    .filter((item) => typeof item === 'object' && item !== null)
    .slice(0, MAX_TURN_INTENTS);
}

export const AssistantTurnOutput = z.object({
  assistant_message: z.string(),
  /** The model wants the results of its queries before it answers. */
  needs_results: looseBoolean.default(false),
  action_intent: z.preprocess(looseIntent, ActionIntent.nullable()).default(null),
  action_intents: z.preprocess(looseIntents, z.array(ActionIntent)).default([]),
});
export type AssistantTurnOutput = z.infer<typeof AssistantTurnOutput>;

/** The intents to act on. Beside a real action, "nothing to do" and a question back don't count. */
export function turnActionIntents({ action_intent, action_intents }: AssistantTurnOutput): ActionIntent[] {
  if (action_intents.length === 0) return action_intent ? [action_intent] : [];
  const actions = action_intents.filter(({ type }) => type !== 'no_action' && type !== 'ask_clarification');
  return actions.length > 0 ? actions : action_intents.slice(0, 1);
}

const TOOLS_MAX = 10;
const TOOL_NAME_MAX = 128;

export const DelegateRequiredTools = z.array(filledText(TOOL_NAME_MAX)).max(TOOLS_MAX);
export type DelegateRequiredTools = z.infer<typeof DelegateRequiredTools>;

export const DelegateWorkStep = z.object({
  request: z.string(),
  executorName: z.string().nullish(),
  requiredTools: DelegateRequiredTools.optional(),
});
export type DelegateWorkStep = z.infer<typeof DelegateWorkStep>;

/** The tool names in a list, or in a text that separates them by commas, semicolons or blanks. */
export function requiredToolNames(value: unknown): string[] {
  const items: unknown[] = typeof value === 'string' ? value.split(/[、,，;；\s]+/) : Array.isArray(value) ? value : [];
  const names = items
    .filter((item) => typeof item === 'string')
    .map((name) => name.trim())
    .filter((name) => name && name.length <= TOOL_NAME_MAX);
  return [...new Set(names)].slice(0, TOOLS_MAX);
}

/** Where a person's input came from. */
export const InputSource = z.enum(['chat_input', 'card_button', 'card_modal', 'card_confirm', 'card_cancel']);
export type InputSource = z.infer<typeof InputSource>;
