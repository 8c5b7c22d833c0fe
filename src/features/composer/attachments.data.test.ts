import { ApiError } from '@/core/http/client';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { signOut } from '@/core/session/session';
import { uploadFile } from '@/core/write/upload';
import { deleteDownload } from '@/platform/downloads';
import { fileFacts } from '@/platform/files';
import { toJpeg } from '@/platform/images';
import { useToast } from '@/ui/toast';
import { addCloudFiles, addLocalFiles, removeAttachment, startUpload, uploadWaiting } from './attachments.data';
import { EMPTY_DRAFT, MAX_UPLOAD_BYTES } from './composer-rules';
import { getDraft, useDrafts } from './drafts.data';

jest.mock('@/core/write/upload');
jest.mock('@/platform/downloads');
jest.mock('@/platform/files');
jest.mock('@/platform/images');
const upload = jest.mocked(uploadFile);

const KEY = 'c1';
const picked = (name: string, size = 3) => ({ uri: `file:///${name}`, name, size, mime: null });
const shown = () => getDraft(KEY).attachments.map(({ name, status, progress }) => [name, status, progress]);
const settled = () => new Promise((resolve) => setTimeout(resolve));

/** Uploads that wait until the test ends them. */
function holdUploads() {
  const held: {
    name: string;
    signal?: AbortSignal;
    report: (percent: number) => void;
    end: (error?: Error) => void;
  }[] = [];
  upload.mockImplementation(
    (_, name, { signal, onProgress } = {}) =>
      new Promise((resolve, reject) => {
        signal?.addEventListener('abort', () => reject(new Error('aborted')));
        const end = (error?: Error) => (error ? reject(error) : resolve({ recordId: `r-${name}`, name, size: 9 }));
        held.push({ name, signal, report: (percent) => onProgress?.(percent), end });
      }),
  );
  return held;
}

beforeEach(() => {
  jest.resetAllMocks();
  useDrafts.setState({ drafts: {} });
  useToast.getState().hide();
});

test('files upload side by side; one fails, another is taken away, and the failed one goes up again', async () => {
  const uploads = holdUploads();
  addLocalFiles(KEY, [picked('a.pdf'), picked('b.pdf'), picked('c.pdf')]);
  uploads[0]!.report(40);
  uploads[0]!.end(new ApiError('UPLOAD_FAILED', '上传失败（500）', 500));
  uploads[1]!.end();
  removeAttachment(KEY, getDraft(KEY).attachments[2]!.localId);
  await settled();
  expect(shown()).toEqual([
    ['a.pdf', 'failed', 40],
    ['b.pdf', 'done', 100],
  ]);
  expect(uploads[2]!.signal?.aborted).toBe(true);
  expect(useToast.getState().message).toBe('上传失败（500）');

  const again = startUpload(getDraft(KEY).attachments[0]!);
  expect(shown()[0]).toEqual(['a.pdf', 'uploading', 0]);
  uploads[3]!.end();
  await again;
  expect(getDraft(KEY).attachments[0]).toMatchObject({ status: 'done', fileRecordId: 'r-a.pdf', size: 9 });
});

test('an upload that gets no answer says so', async () => {
  upload.mockRejectedValue(new TypeError('Network request failed'));
  addLocalFiles(KEY, [picked('a.pdf')]);
  await settled();
  expect(useToast.getState()).toMatchObject({ message: '上传失败', tone: 'error' });
});

test('what failed for want of a line goes up by itself once there is one, and leaves no copy behind', async () => {
  const uploads = holdUploads();
  addLocalFiles(KEY, [picked('a.pdf'), picked('b.pdf')]);
  uploads[0]!.end(new TypeError('Network request failed'));
  uploads[1]!.end(new ApiError('STORAGE_QUOTA_EXCEEDED', '空间已满', 409));
  await settled();
  expect(deleteDownload).not.toHaveBeenCalled();
  uploadWaiting();
  expect(uploads.map(({ name }) => name)).toEqual(['a.pdf', 'b.pdf', 'a.pdf']);
  uploads[2]!.end();
  await settled();
  expect(shown().map(([, status]) => status)).toEqual(['done', 'failed']);
  expect(jest.mocked(deleteDownload).mock.calls).toEqual([['file:///a.pdf']]);
});

test('photos that others could not see go up as JPEG, if that is small enough', async () => {
  const uploads = holdUploads();
  jest.mocked(toJpeg).mockImplementation(async (uri) => `${uri}.jpg`);
  jest.mocked(fileFacts).mockResolvedValueOnce({ size: 5, mime: null });
  addLocalFiles(KEY, [picked('IMG_1.HEIC')]);
  await settled();
  expect(getDraft(KEY).attachments[0]).toMatchObject({
    name: 'IMG_1.jpg',
    uri: 'file:///IMG_1.HEIC.jpg',
    size: 5,
    mime: 'image/jpeg',
  });
  expect(uploads.map(({ name }) => name)).toEqual(['IMG_1.jpg']);

  jest.mocked(fileFacts).mockResolvedValueOnce({ size: MAX_UPLOAD_BYTES + 1, mime: null });
  addLocalFiles(KEY, [picked('IMG_2.HEIC')]);
  await settled();
  expect(shown()[1]).toEqual(['IMG_2.jpg', 'failed', 0]);
  expect(useToast.getState().message).toBe('单个文件不超过 200 MB');
});

test('files of the library are attached once and take up room only then', () => {
  const file = (id: string) => ({ id, name: `${id}.pdf`, size: 3, createdAt: '2026-03-09T08:00:00Z' });
  addCloudFiles(KEY, ['1', '2', '3', '4'].map(file));
  addCloudFiles(KEY, ['4', '5'].map(file));
  expect(getDraft(KEY).attachments.map(({ fileRecordId }) => fileRecordId)).toEqual(['1', '2', '3', '4', '5']);
  expect(useToast.getState().message).toBeNull();
  addCloudFiles(KEY, [file('6')]);
  expect(useToast.getState().message).toBe('一条消息最多 5 个附件');
});

test('signing out stops the uploads, which would end up with whoever signs in next', async () => {
  const uploads = holdUploads();
  fakeSite();
  addLocalFiles(KEY, [picked('a.pdf')]);
  await signOut();
  expect(uploads[0]!.signal?.aborted).toBe(true);
  expect(getDraft(KEY)).toBe(EMPTY_DRAFT);
  expect(useToast.getState().message).toBeNull();
});
