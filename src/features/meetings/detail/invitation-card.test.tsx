import { fireEvent, screen } from '@testing-library/react-native';
import { meeting, participant } from '@/contracts/meetings.fixture';
import { renderApp } from '@/core/render-app.fixture';
import { InvitationCard } from './invitation-card';

const invited = (status: 'pending' | 'accepted') => meeting({ myInvitation: participant('lin', { status }) });

test.each([
  ['the meeting is called off', { ...invited('pending'), status: 'cancelled' }],
  ['its time has gone by', { ...invited('pending'), overdue: true }],
  ['the invitation is accepted on another device', invited('accepted')],
])('what somebody was answering can be taken elsewhere when %s', (_, now) => {
  const { rerender } = renderApp(<InvitationCard meeting={invited('pending')} />);
  fireEvent.changeText(screen.getByLabelText('如无法参加，请填写反馈'), '能改到下午吗？');
  rerender(<InvitationCard meeting={now} />);
  expect(screen.getByText('能改到下午吗？')).toBeTruthy();
});
