import { fireEvent, screen } from '@testing-library/react-native';
import { renderApp } from '@/core/render-app.fixture';
import { TargetList } from './target-list';
import { sendTargets } from './targets';

const [chen, shen] = ['陈志远', '沈曼'].map((name) => {
  const colleague = { id: name, name, status: 'active', departmentName: undefined, positionName: undefined };
  return sendTargets([], [colleague])[0]!;
});
const words = { query: [], placeholder: '', nobody: '', verb: '转发给' };

test('nobody gets a file whose chat has just moved under the finger', () => {
  const onPick = jest.fn();
  const { rerender } = renderApp(<TargetList {...words} targets={[chen!, shen!]} onPick={onPick} />);
  rerender(<TargetList {...words} targets={[shen!, chen!]} onPick={onPick} />);
  fireEvent.press(screen.getByRole('button', { name: '转发给 沈曼' }));
  expect(onPick).not.toHaveBeenCalled();
});
