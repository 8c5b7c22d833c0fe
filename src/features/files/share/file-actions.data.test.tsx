import { act, waitFor } from '@testing-library/react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderAppHook } from '@/core/render-app.fixture';
import { download, shareFile } from '@/platform/downloads';
import { useFileDownload } from './file-actions.data';

jest.mock('@/platform/downloads', () => ({
  canShareFiles: async () => true,
  download: jest.fn(),
  shareFile: jest.fn(),
}));

test('a download goes on when its screen is left, and a second press writes nothing into it', async () => {
  let arrive = (_: string) => {};
  jest.mocked(download).mockReturnValue(
    new Promise((done) => {
      arrive = done;
    }),
  );
  fakeSite({ 'GET /files/f1/url': { body: { url: 'https://files.example/f1' } } });
  const left = renderAppHook(() => useFileDownload('f1', 'a.pdf'));
  act(() => void left.result.current.run());
  await waitFor(() => expect(download).toHaveBeenCalled());
  left.unmount();

  const { result } = renderAppHook(() => useFileDownload('f1', 'a.pdf'));
  expect(result.current.busy).toBe(true);
  await act(() => result.current.run());
  expect(download).toHaveBeenCalledTimes(1);
  await act(async () => arrive('file:///f1/a.pdf'));
  expect(shareFile).toHaveBeenCalledTimes(1);
  expect(result.current.busy).toBe(false);
});
