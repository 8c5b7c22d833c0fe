import { act, fireEvent, screen } from '@testing-library/react-native';
import type { MeetingDto } from '@/contracts/meetings';
import { meeting } from '@/contracts/meetings.fixture';
import { renderApp } from '@/core/render-app.fixture';
import { openDateDialog } from '@/platform/date-dialog';
import { RescheduleSheet } from './host-sheets';

jest.mock('@/platform/date-dialog', () => ({ openDateDialog: jest.fn(() => () => {}) }));

test('a time that was chosen and not saved waits, unless the meeting has been moved since', () => {
  const open = (given: Partial<MeetingDto> = {}) =>
    renderApp(<RescheduleSheet visible meeting={meeting({ isHost: true, ...given })} onClose={() => {}} />);
  const end = () => screen.getByRole('button', { name: /^结束时间, .*:/ });
  const first = open();
  fireEvent.press(end());
  act(() => jest.mocked(openDateDialog).mock.lastCall![0].onDone(new Date(2026, 5, 3, 14)));
  first.unmount();
  const second = open();
  expect(end()).toHaveAccessibleName('结束时间, 14:00');
  second.unmount();
  open({ startAt: '2026-06-04T01:00:00.000Z', endAt: '2026-06-04T02:00:00.000Z' });
  expect(end()).not.toHaveAccessibleName('结束时间, 14:00');
});
