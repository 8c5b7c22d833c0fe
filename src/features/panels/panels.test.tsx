import { act, fireEvent, screen, waitFor, waitForElementToBeRemoved } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import type { ApprovalInstanceDto } from '@/contracts/approvals';
import { meeting, participant } from '@/contracts/meetings.fixture';
import { task, taskRequest } from '@/contracts/tasks.fixture';
import { type Call, fakeSite, type Route } from '@/core/http/fake-site.fixture';
import type { DetailType } from '@/core/links/screens';
import { queryClient } from '@/core/query/query-client';
import { hear, renderApp, renderAppHook } from '@/core/render-app.fixture';
import { sessionKey } from '@/core/session/session';
import { ApprovalPanel } from '@/features/approvals/approval-panel';
import { MeetingPanel } from '@/features/meetings/detail/meeting-panel';
import { TaskPanel } from '@/features/tasks/detail/task-panel';
import { TaskRequestPanel } from '@/features/tasks/request/request-panel';
import { taskKeys } from '@/features/tasks/tasks.data';
import { cardKeys } from '@/features/work/cache-keys';
import { useObjectRefresh } from '@/features/work/detail/object-refresh.data';
import { useToast } from '@/ui/toast';

jest.mock('@/core/links/close-screen');
jest.mock('expo-router', () => ({ router: {}, useNavigation: () => ({}) }));

const approval = (given: Partial<ApprovalInstanceDto> = {}): ApprovalInstanceDto => ({
  id: 'a1',
  code: '1',
  title: '年假',
  templateId: 'leave',
  templateName: '请假',
  businessType: 'leave',
  icon: 'leave',
  applicantId: 'lin',
  applicantName: '林一',
  submitterId: 'lin',
  departmentName: null,
  status: 'pending',
  progressText: '',
  submittedAt: '2026-06-01T01:00:00.000Z',
  completedAt: null,
  revision: 1,
  myRelation: 'approver',
  needsMyAction: true,
  externalRef: null,
  values: {},
  fields: [],
  steps: [],
  timeline: [],
  allowedActions: ['approve', 'reject'],
  requireRejectReason: false,
  requireApprovalComment: false,
  lastUrgedAt: null,
  ...given,
});

const APPROVAL = 'GET /approvals/a1';
const DECISION = 'POST /approvals/a1/actions';
const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));
const openSheet = (name: string) => {
  press(name);
  fireEvent(screen.getByTestId('sheet-modal'), 'show');
};

test.each<[string, Route, string]>([
  ['it was deleted', { status: 404 }, '该审批不存在或已删除'],
  ['the person may no longer see it', { status: 403 }, '你没有查看该审批的权限'],
  ['there is no line', 'offline', '年假'],
])('the device still holds an approval, but %s', async (_, answer, shown) => {
  queryClient.setQueryData(cardKeys.approval('a1'), approval(), { updatedAt: 1 });
  const calls = fakeSite({ [APPROVAL]: answer });
  renderApp(<ApprovalPanel id="a1" />);
  expect(screen.getByText('年假')).toBeTruthy();
  await waitFor(() => expect(calls.length).toBeGreaterThan(0));
  await act(async () => {});
  await waitFor(() => expect(screen.getByText(shown)).toBeTruthy());
});

test('a refusal that came too late keeps its reason, and goes out again on the approval as it is now', async () => {
  let now = approval({ requireRejectReason: true });
  const written: Call[] = [];
  fakeSite({
    [APPROVAL]: () => ({ body: now }),
    [DECISION]: (call) => {
      written.push(call);
      if (written.length > 1) return { status: 204 };
      now = { ...now, revision: 2, title: '年假（改）' };
      return { status: 409, body: { error: { code: 'REVISION_CONFLICT', message: '内容已被其他人修改' } } };
    },
  });
  renderApp(<ApprovalPanel id="a1" />);
  await screen.findByText('年假');
  openSheet('拒绝');
  fireEvent.changeText(screen.getByLabelText('拒绝理由'), '  ');
  press('确认拒绝');
  fireEvent.changeText(screen.getByLabelText('拒绝理由'), ' 那周要发布 ');
  press('确认拒绝');
  await screen.findByText('年假（改）');
  press('确认拒绝');
  await waitFor(() => expect(written).toHaveLength(2));
  expect(written.map(({ body }) => body)).toMatchObject([
    { action: 'reject', comment: '那周要发布', expectedRevision: 1 },
    { action: 'reject', comment: '那周要发布', expectedRevision: 2 },
  ]);
});

test('where no reason is asked for, a refusal needs none', async () => {
  let written: Call | undefined;
  fakeSite({
    [APPROVAL]: { body: approval() },
    [DECISION]: (call) => {
      written = call;
      return { status: 204 };
    },
  });
  renderApp(<ApprovalPanel id="a1" />);
  await screen.findByText('年假');
  openSheet('拒绝');
  press('确认拒绝');
  await waitFor(() => expect(written).toBeTruthy());
  expect(written?.body).not.toHaveProperty('comment');
});

/** Answers with the record as it is until something is done with it, and with its next copy only once that is released. */
function slowRecord(before: object, after: object) {
  let release = () => {};
  const come = new Promise<void>((done) => {
    release = done;
  });
  let isDone = false;
  const route: Route = async () => {
    if (!isDone) return { body: before };
    await come;
    return { body: after };
  };
  const take: Route = () => {
    isDone = true;
    return { status: 204 };
  };
  return { route, take, release };
}

const invited = participant('陈二', { invitationId: 'i1', status: 'pending' });

const agreed = {
  ...{ id: 's1', nodeId: 'n1', kind: 'approver', name: '主管', mode: 'or', status: 'approved' },
  ...{ startedAt: null, endedAt: null },
  participants: [{ employeeId: 'chen', name: '陈二', status: 'approved', comment: null, decidedAt: null, note: null }],
};

const deeds = [
  {
    ...{ object: 'task', path: '/tasks/t1', button: '验收通过', done: '已更新', panel: <TaskPanel id="t1" /> },
    before: task({ status: 'pending_acceptance', allowedActions: ['accept_pass'] }),
    after: task({ status: 'completed' }),
  },
  {
    ...{ object: 'request', path: '/tasks/requests/r1', button: '接受', panel: <TaskRequestPanel id="r1" /> },
    done: '已接受，任务已进入「我负责」',
    before: taskRequest(),
    after: taskRequest({ status: 'accepted' }),
  },
  {
    ...{ object: 'approval', path: '/approvals/a1', button: '同意', done: '已同意', panel: <ApprovalPanel id="a1" /> },
    before: approval(),
    after: approval({ status: 'approved', allowedActions: [], steps: [agreed] }),
  },
  {
    ...{ object: 'invitation', path: '/meetings/m1', button: '确认参加', panel: <MeetingPanel id="m1" /> },
    done: '已确认参加，会议已写入日程',
    before: meeting({ myInvitation: invited }),
    after: meeting({ myInvitation: { ...invited, status: 'accepted' } }),
  },
];

test.each(deeds)(
  'what was done with the $object can’t be pressed again before its new record is there',
  async (one) => {
    const { path, button, done, panel, before, after } = one;
    queryClient.setQueryData(sessionKey, { employeeId: 'chen' });
    const { route, take, release } = slowRecord(before, after);
    fakeSite({
      [`GET ${path}`]: route,
      [`POST ${path}/actions`]: take,
      'POST /meetings/invitations/i1/respond': take,
    });
    renderApp(panel);
    fireEvent.press(await screen.findByRole('button', { name: button }));
    await waitFor(() => expect(useToast.getState().message).toBe(done));
    expect(screen.getByRole('button', { name: button })).toBeDisabled();
    release();
    await waitForElementToBeRemoved(() => screen.queryByRole('button', { name: button }));
  },
);

test.each(deeds)('what another device has just done with the $object is no failure', async (one) => {
  const { path, button, done, panel, before, after } = one;
  queryClient.setQueryData(sessionKey, { employeeId: 'chen' });
  let now = before;
  const refuse: Route = () => {
    now = after;
    return { status: 409, body: { code: 'TERMINAL_STATE', message: '已经结束' } };
  };
  fakeSite({
    [`GET ${path}`]: () => ({ body: now }),
    [`POST ${path}/actions`]: refuse,
    'POST /meetings/invitations/i1/respond': refuse,
  });
  renderApp(panel);
  fireEvent.press(await screen.findByRole('button', { name: button }));
  await waitForElementToBeRemoved(() => screen.queryByRole('button', { name: button }));
  await waitFor(() => expect(useToast.getState()).toMatchObject({ message: done, tone: 'success' }));
});

test('a long description survives a change of something else', async () => {
  const description = '长'.repeat(10_000);
  let written: Call | undefined;
  fakeSite({
    'GET /tasks/t1': { body: task({ description, allowedActions: ['edit_core_fields'] }) },
    'POST /tasks/t1/actions': (call) => {
      written = call;
      return { status: 204 };
    },
  });
  renderApp(<TaskPanel id="t1" />);
  await screen.findByText('画原型');
  openSheet('编辑');
  fireEvent.changeText(screen.getByLabelText('任务标题'), '画高保真原型');
  press('保存');
  await waitFor(() => expect(written).toBeTruthy());
  expect(written?.body).toHaveProperty('patch', { title: '画高保真原型' });
});

test.each<[DetailType, string, object, ReactElement]>([
  ['task', '/tasks/x', task(), <TaskPanel key="x" id="x" />],
  ['task_request', '/tasks/requests/x', taskRequest(), <TaskRequestPanel key="x" id="x" />],
  ['meeting', '/meetings/x', meeting(), <MeetingPanel key="x" id="x" />],
  ['approval', '/approvals/x', approval(), <ApprovalPanel key="x" id="x" />],
])('a %s that changes while it is first read shows as it is then', async (type, path, record, panel) => {
  let title = '旧';
  let answer = () => {};
  const before = new Promise<void>((resolve) => {
    answer = resolve;
  });
  fakeSite({
    [`GET ${path}`]: async () => {
      const body = { ...record, id: 'x', title };
      if (title === '旧') await before;
      return { body };
    },
  });
  renderApp(panel);
  await waitFor(() => expect(queryClient.isFetching()).toBeGreaterThan(0));
  title = '新';
  await hear({ type: 'work.object.updated', objectType: type, objectId: 'x' });
  expect(await screen.findByText('新')).toBeTruthy();
  await act(async () => answer());
  expect(screen.queryByText('旧')).toBeNull();
});

test('only news of the object itself has it read anew', async () => {
  const key = taskKeys.detail('t1');
  const isOutdated = () => queryClient.getQueryState(key)?.isInvalidated;
  queryClient.setQueryData(key, task());
  renderAppHook(() => useObjectRefresh('task', 't1', key));
  await hear({ type: 'work.object.updated', objectType: 'task', objectId: 't2' });
  await hear({ type: 'work.object.updated', objectType: 'task_request', objectId: 't1' });
  expect(isOutdated()).toBe(false);
  await hear({ type: 'work.object.updated', objectType: 'task', objectId: 't1' });
  expect(isOutdated()).toBe(true);
});
