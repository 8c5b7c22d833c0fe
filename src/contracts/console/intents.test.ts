/*
 * Pins down how far the reading of a model's answer bends: which sloppy forms of an intent are
 * understood, which are refused, which intents a turn then acts on, and how tool names are
 * collected.
 */
import { ActionIntent, AssistantTurnOutput, looseIntent, requiredToolNames, turnActionIntents } from './intents';

/**
 * What parsing fills in for an intent that gives only its type. The cases below name just the
 * fields that differ.
 */
const defaults = {
  requires_user_confirmation: true,
  target_card_id: '',
  request_id: '',
  expected_revision: '',
  action_id: '',
  replaces_pending_card: true,
  payload: {},
};

// Fields beside an empty payload move into it only for card-creating types, and nulls are dropped
// on the way; for a query the schema strips them. A target leaves the payload in either case, but
// fills the outer field only where that is null or empty.
test.each<[string, unknown, object]>([
  ['a bare type', 'query_my_schedule', { type: 'query_my_schedule' }],
  [
    'a payload as JSON text',
    { type: 'create_task_card', payload: '{"title":"调研"}' },
    { type: 'create_task_card', payload: { title: '调研' } },
  ],
  [
    'fields beside the payload of a card',
    { type: 'create_task_card', title: '调研', priority: 'high', note: null, payload: {} },
    { type: 'create_task_card', payload: { title: '调研', priority: 'high' } },
  ],
  ['a field beside the payload of a query', { type: 'query_web', q: '天气' }, { type: 'query_web' }],
  [
    'a target inside the payload',
    { type: 'modify_task_card', target_card_id: null, payload: { target_card_id: 'c1', title: '调研' } },
    { type: 'modify_task_card', target_card_id: 'c1', payload: { title: '调研' } },
  ],
  [
    'a target in both places',
    { type: 'modify_task_card', target_card_id: 'c2', payload: { target_card_id: 'c1' } },
    { type: 'modify_task_card', target_card_id: 'c2' },
  ],
  [
    'a boolean as text',
    { type: 'no_action', replaces_pending_card: '0' },
    { type: 'no_action', replaces_pending_card: false },
  ],
  ['a payload that is no record', { type: 'no_action', payload: ['a'] }, { type: 'no_action' }],
])('%s is understood', (_, written, read) => {
  expect(ActionIntent.parse(looseIntent(written))).toEqual({ ...defaults, ...read });
});

// Text '0' is read as false, but the number 0 isn't. A default replaces only a missing value, so
// null fails. An empty text isn't wrapped as a type and stays a string, which the schema refuses.
test.each([
  ['an unknown type', 'fly'],
  ['a number as boolean', { type: 'no_action', requires_user_confirmation: 0 }],
  ['an id of null', { type: 'no_action', request_id: null }],
  ['an empty text', ''],
])('%s is refused', (_, action_intent) => {
  // One bad intent fails the whole turn, message included.
  expect(AssistantTurnOutput.safeParse({ assistant_message: '好', action_intent }).success).toBe(false);
});

// A null list becomes empty, which lets the single intent count. Ten intents are cut to eight
// rather than refused.
test.each([
  ['none', {}, []],
  ['the single one', { action_intent: 'query_web', action_intents: null }, ['query_web']],
  ['one that should have been a list', { action_intents: 'query_web' }, ['query_web']],
  ['real actions only', { action_intents: ['no_action', null, 'create_task_card'] }, ['create_task_card']],
  ['the first when none is real', { action_intents: ['no_action', 'ask_clarification'] }, ['no_action']],
  ['at most eight', { action_intents: Array(10).fill('query_web') }, Array(8).fill('query_web')],
])('a turn acts on its intents: %s', (_, fields, types) => {
  const turn = AssistantTurnOutput.parse({ assistant_message: '好', ...fields });
  expect(turnActionIntents(turn).map(({ type }) => type)).toEqual(types);
});

// Names are trimmed before duplicates go, so ' search ' and 'search' are one. A name of 129
// characters is one too long and is dropped; the rest stay.
test.each([
  ['search、 read,write；search', ['search', 'read', 'write']],
  [[' search ', 7, '', 'x'.repeat(129), 'search'], ['search']],
  [Array.from({ length: 12 }, (_, i) => `tool${i}`), Array.from({ length: 10 }, (_, i) => `tool${i}`)],
  [null, []],
])('tool names are collected (%#)', (written, names) => {
  expect(requiredToolNames(written)).toEqual(names);
});
