import { act, fireEvent, screen } from '@testing-library/react-native';
import type { ScheduleDto } from '@/contracts/schedules';
import { scheduleItem } from '@/contracts/schedules.fixture';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderApp } from '@/core/render-app.fixture';
import { openDateDialog } from '@/platform/date-dialog';
import { ScheduleForm } from './schedule-form';

jest.mock('@/core/links/leave-guard', () => ({ useLeaveGuard: () => () => {} }));
jest.mock('@/core/links/close-screen');
jest.mock('expo-router', () => ({ router: {}, useNavigation: () => ({}) }));
jest.mock('@/platform/date-dialog', () => ({ openDateDialog: jest.fn(() => () => {}) }));

const at = (hour: number) => new Date(2027, 0, 4, hour);
const beginningAt = (hour: number, editing?: ScheduleDto) => (
  <ScheduleForm
    begun={{ title: '', description: '', location: '', allDay: false, times: { start: at(hour), end: at(hour + 1) } }}
    editing={editing}
  />
);

test('whoever has said when something ends has said when it begins, whatever is offered by then', () => {
  fakeSite({ 'GET /schedules/conflicts': { body: [] } });
  const { rerender } = renderApp(beginningAt(9));
  fireEvent.press(screen.getByRole('button', { name: '结束时间, 10:00' }));
  act(() => jest.mocked(openDateDialog).mock.lastCall![0].onDone(at(12)));
  rerender(beginningAt(14));
  expect(screen.getByRole('button', { name: '开始时间, 09:00' })).toBeTruthy();
});

test('an entry that is changed clashes with others alone', async () => {
  const there = [scheduleItem({ id: 's1', title: '体检' }), scheduleItem({ id: 's2', title: '牙医' })];
  globalThis.fetch = async (url) => {
    const own = new URL(String(url)).searchParams.get('excludeId');
    return new Response(JSON.stringify(there.filter(({ id }) => id !== own)));
  };
  renderApp(beginningAt(9, there[0]));
  expect(await screen.findByText('该时间段已有 1 个安排')).toBeTruthy();
  expect(screen.getByText('牙医')).toBeTruthy();
});

test('a whole day clashes with all that stands on it, whatever its own hours are', async () => {
  const evening = scheduleItem({ title: '家长会', startAt: at(19).toISOString(), endAt: at(20).toISOString() });
  globalThis.fetch = async (url) => {
    const { searchParams } = new URL(String(url));
    const isHit = searchParams.get('startAt')! < evening.endAt && searchParams.get('endAt')! > evening.startAt;
    return new Response(JSON.stringify(isHit ? [evening] : []));
  };
  renderApp(beginningAt(9));
  fireEvent(screen.getByLabelText('全天日程'), 'valueChange', true);
  await screen.findByText('家长会');
  // The switch stays under the finger.
  const texts = screen.getAllByText(/^(全天日程|家长会)$/, { includeHiddenElements: true });
  expect(texts.map(({ props }) => props.children)).toEqual(['全天日程', '家长会']);
});
