import type { PendingItemDto } from '@/contracts/cards';
import { pendingTap, pendingView, visiblePendingItems } from './pending-view';

const item = (given: Partial<PendingItemDto>): PendingItemDto => ({
  id: 'p1',
  objectType: 'approval',
  objectId: 'o1',
  templateKey: 'approval_pending',
  params: {},
  conversationId: 'c1',
  messageId: 'm1',
  createdAt: '',
  ...given,
});

test.each([
  [
    { params: { applicantName: '王五', title: '请假' } },
    { kind: '审批', status: '待审批', person: '王五', title: '请假' },
  ],
  [
    {
      objectType: 'task_request',
      templateKey: 'task_request_feedback',
      params: { assigneeName: '陈二', reason: '太急' },
    },
    { title: null, sentence: { params: { assigneeName: '陈二', title: '', reason: '太急' } } },
  ],
  [
    { objectType: 'flow_gate', templateKey: 'flow_gate_pending', params: { summary: '终审' } },
    { kind: '待办', status: '待处理', title: '终审', sentence: null },
  ],
  [
    { objectType: 'flow_queue', templateKey: 'flow_queue_pending', params: { flowName: '投放', count: 3 } },
    { title: null, sentence: { params: { flowName: '投放', count: 3 } } },
  ],
  [
    { objectType: 'app_task', params: { stage: '', actionLabel: '复核' } },
    { kind: '应用任务', kindText: undefined, statusText: '复核', tone: 'action' },
  ],
  [
    {
      templateKey: 'project_question_pending',
      params: { question: '[周报](task:t1) 和 [官网](https://a.b) 先做哪个？' },
    },
    { sentence: { params: { question: '周报 和 [官网](https://a.b) 先做哪个？' } } },
  ],
  [
    { objectType: 'constructor', templateKey: 'toString' },
    { kind: '待办', status: '待处理' },
  ],
])('%j shows as its kind does', (given, view) => {
  expect(pendingView(item(given))).toMatchObject(view);
});

test.each([
  ['an invitation', { objectType: 'meeting_invitation' }, { kind: 'open', type: 'meeting', id: 'o1' }],
  ['what stands in the open chat', { objectType: 'flow_gate' }, { kind: 'locate', messageId: 'm1' }],
  [
    'what stands in another',
    { objectType: 'flow_gate', conversationId: 'c2' },
    { kind: 'conversation', conversationId: 'c2' },
  ],
  ['a question of no space', { objectType: 'project_question' }, { kind: 'none' }],
  ['what stands nowhere', { objectType: 'relay', messageId: null }, { kind: 'none' }],
])('a press on %s leads there', (_, given, target) => {
  expect(pendingTap(item(given), 'c1', true)).toMatchObject(target);
});

test.each([
  [undefined, undefined, 2],
  ['c1', 'assistant', 2],
  ['c1', 'group', 1],
  ['c1', 'direct', 0],
  ['c1', undefined, 0],
])('conversation %s of type %s shows %i', (id, type, count) => {
  expect(visiblePendingItems([item({}), item({ conversationId: 'c2' })], id, type)).toHaveLength(count);
});
