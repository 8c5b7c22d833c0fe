import { fireEvent, screen } from '@testing-library/react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderApp } from '@/core/render-app.fixture';
import { MemberPicker } from './member-picker';

test('who has left is offered to nobody, but can be taken out where they were chosen', async () => {
  fakeSite({
    'GET /directory/members': {
      body: [
        { id: 'chen', name: '陈志远', status: 'active' },
        { id: 'shen', name: '沈曼', status: 'departed' },
        { id: 'he', name: '何俊杰', status: 'departed' },
      ],
    },
    'GET /employees/inactive': { body: { items: ['shen', 'he'].map((id) => ({ id, status: 'departed' })) } },
  });
  const onToggle = jest.fn();
  renderApp(<MemberPicker selected={['he']} onToggle={onToggle} />);
  fireEvent.press(await screen.findByText('何俊杰 · 已离职'));
  expect(onToggle).toHaveBeenCalledWith(expect.objectContaining({ id: 'he' }));
  expect(screen.getAllByRole('checkbox')).toHaveLength(2);
});
