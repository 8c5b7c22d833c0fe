import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { State } from 'react-native-gesture-handler';
import { fireGestureHandler, getByGestureTestId } from 'react-native-gesture-handler/jest-utils';
import { ZoomableImage } from './zoomable-image';

jest.mock('@/platform/device', () => ({ device: { apiLevel: '35' } }));

test('whoever comes near to a long screenshot sees it in all its detail, in its own shape', async () => {
  render(<ZoomableImage uri="https://site/1" cacheKey="1" label="聊天记录.png" onError={() => {}} />);
  fireEvent(screen.getByLabelText('聊天记录.png'), 'load', { nativeEvent: { source: { width: 200, height: 1000 } } });
  const zoom = () =>
    fireGestureHandler(getByGestureTestId('double-tap'), [{ state: State.ACTIVE }, { state: State.END }]);
  expect(screen.queryByTestId('sharp')).toBeNull();
  await act(async () => zoom());
  fireEvent(screen.getByTestId('sharp-frame'), 'layout', { nativeEvent: { layout: { width: 400, height: 800 } } });
  expect(screen.getByTestId('sharp').props).toMatchObject({ contentFit: 'fill' });
  expect(screen.getByTestId('sharp')).toHaveStyle({ aspectRatio: 0.2, height: '100%' });
});
