import { act, waitFor } from '@testing-library/react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { renderAppHook } from '@/core/render-app.fixture';
import { signOut } from '@/core/session/session';
import { deleteDownload, download, shareFile } from '@/platform/downloads';
import { installDownloads } from './downloads';
import { useFileDownload } from './file-actions.data';

jest.mock('@/platform/downloads', () => ({
  canShareFiles: async () => true,
  download: jest.fn(),
  shareFile: jest.fn(),
  deleteDownload: jest.fn(),
  deleteDownloads: jest.fn(),
}));

/** Lets the test decide when a file has come. */
function slowDownload() {
  let arrive = () => {};
  jest.mocked(download).mockReset();
  jest.mocked(download).mockReturnValue(
    new Promise((done) => {
      arrive = () => done('file:///f1/a.pdf');
    }),
  );
  fakeSite({ 'GET /files/f1/url': { body: { url: 'https://files.example/f1' } } });
  return () => act(async () => arrive());
}

beforeEach(() => jest.clearAllMocks());

test('a download goes on when its screen is left, and a second press writes nothing into it', async () => {
  const arrive = slowDownload();
  const left = renderAppHook(() => useFileDownload('f1', 'a.pdf'));
  act(() => void left.result.current.run());
  await waitFor(() => expect(download).toHaveBeenCalled());
  left.unmount();

  const { result } = renderAppHook(() => useFileDownload('f1', 'a.pdf'));
  expect(result.current.busy).toBe(true);
  await act(() => result.current.run());
  expect(download).toHaveBeenCalledTimes(1);
  await arrive();
  expect(shareFile).toHaveBeenCalledTimes(1);
  expect(result.current.busy).toBe(false);
});

test.each(['its link', 'the file'])('whoever signs out before %s has come leaves it to nobody', async (awaited) => {
  installDownloads();
  const arrive = slowDownload();
  const { result } = renderAppHook(() => useFileDownload('f1', 'a.pdf'));
  act(() => void result.current.run());
  if (awaited === 'the file') await waitFor(() => expect(download).toHaveBeenCalled());
  await act(() => signOut());
  await waitFor(() => expect(download).toHaveBeenCalled());
  await arrive();
  expect(deleteDownload).toHaveBeenCalledWith('file:///f1/a.pdf');
  expect(shareFile).not.toHaveBeenCalled();
});
