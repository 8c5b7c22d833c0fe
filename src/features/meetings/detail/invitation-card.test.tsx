import { fireEvent, screen } from '@testing-library/react-native';
import { meeting, participant } from '@/contracts/meetings.fixture';
import { renderApp } from '@/core/render-app.fixture';
import { InvitationCard } from './invitation-card';

test('what somebody was answering can be taken elsewhere when the meeting is called off', () => {
  const invited = meeting({ myInvitation: participant('lin', { status: 'pending' }) });
  const { rerender } = renderApp(<InvitationCard meeting={invited} />);
  fireEvent.changeText(screen.getByLabelText('如无法参加，请填写反馈'), '能改到下午吗？');
  rerender(<InvitationCard meeting={{ ...invited, status: 'cancelled' }} />);
  expect(screen.getByText('能改到下午吗？')).toBeTruthy();
});
