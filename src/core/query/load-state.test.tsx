import { fireEvent, screen } from '@testing-library/react-native';
import { ApiError } from '@/core/http/client';
import { renderApp } from '@/core/render-app.fixture';
import { LoadState } from './load-state';

const words = { missing: '该会议不存在或你无权查看', failed: '会议详情加载失败' };

test.each([
  [
    'is refused for a reason',
    new ApiError('LOCKED', '会议正在归档', 409),
    ['会议详情加载失败', '会议正在归档', '重试'],
    1,
  ],
  ['breaks in the app itself', new TypeError('x is undefined'), ['会议详情加载失败', '加载失败，请稍后重试'], 1],
  ['finds nothing', new ApiError('NOT_FOUND', '未找到', 404), ['该会议不存在或你无权查看'], 0],
])('a page of two reads of which one %s says so, and tries both again where that helps', (_, error, told, tries) => {
  const loads = [null, error].map((failure) => ({ error: failure, refetch: jest.fn() }));
  renderApp(<LoadState query={loads} {...words} />);
  for (const text of told) expect(screen.getByText(text)).toBeTruthy();
  for (const button of screen.queryAllByRole('button')) fireEvent.press(button);
  for (const { refetch } of loads) expect(refetch).toHaveBeenCalledTimes(tries);
});
