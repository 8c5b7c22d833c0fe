import { taskRequest } from '@/contracts/tasks.fixture';
import { requestActions, requestRelation, requestRows } from './request-rules';

/** 林一 asks 陈二. */
test.each([
  ['chen', 'pending_assignee', '待我处理 · 来自 {name}', '林一', ['accept', 'feedback', 'reject']],
  ['lin', 'pending_assignee', '我发起的 · 发给 {name}', '陈二', ['withdraw']],
  ['chen', 'feedback_pending_initiator', '发给我的 · 来自 {name}', '林一', []],
  ['lin', 'feedback_pending_initiator', '待我处理 · 发给 {name}', '陈二', ['resend', 'withdraw']],
  ['chen', 'accepted', '发给我的 · 来自 {name}', '林一', []],
  ['lin', 'send_failed', '我发起的 · 发给 {name}', '陈二', []],
])('%s sees a request that is %s', (me, status, key, name, actions) => {
  const request = taskRequest({ status });
  expect(requestRelation(request, me)).toEqual({ key, params: { name } });
  expect(requestActions(request, me)).toEqual(actions);
});

test('nobody else is concerned', () => {
  for (const me of ['wei', null]) {
    expect(requestRelation(taskRequest(), me)).toBeNull();
    expect(requestActions(taskRequest(), me)).toEqual([]);
  }
});

test('what waits for one stands before what is newer', () => {
  const requests = [
    taskRequest({ id: 'waits', createdAt: '2026-06-01T00:00:00.000Z' }),
    taskRequest({ id: 'old', status: 'accepted', createdAt: '2026-06-02T00:00:00.000Z' }),
    taskRequest({ id: 'new', status: 'accepted', createdAt: '2026-06-03T00:00:00.000Z' }),
    taskRequest({ id: 'other', title: '写文案' }),
  ];
  const ids = (status: string) => requestRows(requests, 'chen', { status, keyword: ' 原型' }).map(({ id }) => id);
  expect(ids('')).toEqual(['waits', 'new', 'old']);
  expect(ids('accepted')).toEqual(['new', 'old']);
});
