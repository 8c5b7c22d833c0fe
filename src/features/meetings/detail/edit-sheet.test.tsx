import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { MeetingDto } from '@/contracts/meetings';
import { meeting, participant } from '@/contracts/meetings.fixture';
import { type Call, fakeSite } from '@/core/http/fake-site.fixture';
import { renderApp } from '@/core/render-app.fixture';
import { openDateDialog } from '@/platform/date-dialog';
import { EditMeetingSheet } from './edit-sheet';
import { RescheduleSheet } from './host-sheets';

jest.mock('@/platform/date-dialog', () => ({ openDateDialog: jest.fn(() => () => {}) }));

const planned = (given: Partial<MeetingDto> = {}) => meeting({ isHost: true, agenda: '三件事', ...given });

test('what the host writes outlives an answer that comes in meanwhile, a lost line, and a conflict', async () => {
  const saved: Call[] = [];
  const answers = [
    'offline',
    'offline',
    { status: 409, body: { code: 'REVISION_CONFLICT', message: '已被修改' } },
  ] as const;
  fakeSite({
    'GET /directory/members': { body: [] },
    'GET /meetings/m1': { body: planned({ revision: 5, agenda: '两件事' }) },
    'PATCH /meetings/m1': (call) => answers[saved.push(call) - 1] ?? { status: 204 },
  });
  const onClose = jest.fn();
  const sheet = (now: MeetingDto) => <EditMeetingSheet visible meeting={now} proposal={null} onClose={onClose} />;
  const { rerender } = renderApp(sheet(planned()));
  const save = async (count: number) => {
    fireEvent.press(screen.getByRole('button', { name: '保存并同步日程' }));
    await waitFor(() => expect(saved).toHaveLength(count));
    await waitFor(() => expect(screen.getByRole('button', { name: '保存并同步日程' }).props['aria-busy']).toBeFalsy());
  };

  fireEvent.changeText(screen.getByLabelText('会议说明'), '四件事');
  rerender(sheet(planned({ revision: 4, location: '顶楼', participants: [participant('a')] })));
  expect(screen.getByLabelText('会议说明').props.value).toBe('四件事');

  // Each press asks twice before it gives up.
  await save(2);
  await save(3);
  expect(screen.getByText('已被修改')).toBeTruthy();
  expect(onClose).not.toHaveBeenCalled();
  rerender(sheet(planned({ revision: 5, agenda: '两件事', location: '顶楼', participants: [participant('a')] })));
  await save(4);
  await waitFor(() => expect(onClose).toHaveBeenCalled());

  const bodies = saved.map(({ body }) => body as { actionId: string; expectedRevision: number });
  const [first, second, third, last] = bodies;
  expect(last).toEqual({ actionId: last?.actionId, expectedRevision: 5, agenda: '四件事' });
  expect([second?.actionId, third?.actionId]).toEqual([first?.actionId, first?.actionId]);
  expect(last?.actionId).not.toBe(first?.actionId);
});

test('a meeting that is moved takes as long as before', () => {
  fakeSite({ 'GET /directory/members': { body: [] } });
  const planned90 = planned({ endAt: '2026-06-03T02:30:00.000Z' });
  renderApp(<EditMeetingSheet visible meeting={planned90} proposal={null} onClose={() => {}} />);
  fireEvent.press(screen.getByRole('button', { name: /开始时间, .*:/ }));
  act(() => jest.mocked(openDateDialog).mock.lastCall![0].onDone(new Date(2026, 5, 3, 14)));
  expect(screen.getByText('14:00')).toBeTruthy();
  expect(screen.getByText('结束于 15:30')).toBeTruthy();
});

test('what is being saved takes nothing more, which would go with the sheet', async () => {
  let answer = (_: { status: number }) => {};
  const answered = new Promise<{ status: number }>((resolve) => {
    answer = resolve;
  });
  fakeSite({ 'GET /directory/members': { body: [] }, 'PATCH /meetings/m1': () => answered });
  const onClose = jest.fn();
  renderApp(<EditMeetingSheet visible meeting={planned()} proposal={null} onClose={onClose} />);
  fireEvent.changeText(screen.getByLabelText('会议说明'), '四件事');
  fireEvent.press(screen.getByRole('button', { name: '保存并同步日程' }));
  fireEvent.press(screen.getByRole('button', { name: /选择参会人/ }));
  expect(screen.queryByRole('button', { name: '完成' })).toBeNull();
  await act(async () => answer({ status: 204 }));
  await waitFor(() => expect(onClose).toHaveBeenCalled());
});

test.each([
  ['with all else', EditMeetingSheet],
  ['alone', RescheduleSheet],
])('whoever moves a meeting, %s, sees to when somebody else has moved it meanwhile', (_, Sheet) => {
  fakeSite({ 'GET /directory/members': { body: [] } });
  const sheet = (now: MeetingDto) => <Sheet visible meeting={now} proposal={null} onClose={() => {}} />;
  const { rerender, unmount } = renderApp(sheet(planned()));
  fireEvent.press(screen.getByRole('button', { name: /开始时间, .*:/ }));
  act(() => jest.mocked(openDateDialog).mock.lastCall![0].onDone(new Date(2026, 5, 3, 14)));
  const refusal = '内容已被其他人修改，请查看最新内容后重试';
  expect(screen.queryByText(refusal)).toBeNull();
  const moved = sheet(planned({ startAt: '2026-06-04T01:00:00.000Z', endAt: '2026-06-04T02:00:00.000Z' }));
  rerender(moved);
  expect(screen.getByText(refusal)).toBeTruthy();
  // Something else has closed it before it was saved.
  unmount();
  renderApp(moved);
  expect(screen.getByText('14:00')).toBeTruthy();
  expect(screen.getByText(refusal)).toBeTruthy();
});
