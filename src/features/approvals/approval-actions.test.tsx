import { fireEvent, screen } from '@testing-library/react-native';
import { ApprovalInstanceDto } from '@/contracts/approvals';
import { renderApp } from '@/core/render-app.fixture';
import { ApprovalActions } from './approval-actions';

test('a refusal that is half written can be taken elsewhere when the approval has gone on to others', () => {
  const approval = ApprovalInstanceDto.parse({ id: 'a1', status: 'pending', allowedActions: ['approve', 'reject'] });
  const { unmount } = renderApp(<ApprovalActions approval={approval} />);
  fireEvent.press(screen.getByRole('button', { name: '拒绝' }));
  fireEvent.changeText(screen.getByLabelText('拒绝理由'), '预算用完了');
  unmount();
  renderApp(<ApprovalActions approval={{ ...approval, allowedActions: [] }} />);
  expect(screen.getByText('预算用完了')).toBeTruthy();
});
