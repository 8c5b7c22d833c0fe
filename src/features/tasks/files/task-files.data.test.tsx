import { act, renderHook } from '@testing-library/react-native';
import type { AddTaskFileInput } from '@/contracts/tasks';
import { task } from '@/contracts/tasks.fixture';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { uploadFile } from '@/core/write/upload';
import { pickDocuments, pickFromLibrary } from '@/platform/file-pickers';
import { toJpeg } from '@/platform/images';
import { useToast } from '@/ui/toast';
import { photoName } from './photo-name';
import { addTaskFile, bring, useTaskUploads } from './task-files.data';

jest.mock('@/core/write/upload');
jest.mock('@/platform/file-pickers', () => ({ pickDocuments: jest.fn(), pickFromLibrary: jest.fn() }));
jest.mock('@/platform/images', () => ({ toJpeg: jest.fn() }));

const picked = (name: string) => [{ uri: `file:///${name}`, name, size: 3, mime: null }];

/** A site that takes a write only from whoever knows the task as it is. */
function strictSite() {
  const site = { revision: 1, files: [] as string[] };
  fakeSite({
    'GET /tasks/t1': () => ({ body: task({ revision: site.revision }) }),
    'POST /tasks/t1/files': ({ body }) => {
      const { expectedRevision, name } = body as AddTaskFileInput;
      if (expectedRevision !== site.revision) return { status: 409, body: { code: 'REVISION_CONFLICT' } };
      site.revision += 1;
      site.files.push(name);
      return { status: 204 };
    },
  });
  return site;
}

beforeEach(() => {
  jest.mocked(uploadFile).mockClear();
  jest.mocked(uploadFile).mockImplementation(async (_, name) => ({ recordId: `r-${name}`, name, size: 3 }));
  jest.mocked(toJpeg).mockImplementation(async (uri) => `${uri}.jpg`);
});

test('files that go up at once are filed one after the other, and once more when a colleague was faster', async () => {
  const site = strictSite();
  jest.mocked(pickDocuments).mockResolvedValueOnce(picked('a.pdf')).mockResolvedValueOnce(picked('b.pdf'));
  await Promise.all([addTaskFile('t1', 'material', 'file'), addTaskFile('t1', 'deliverable', 'file')]);
  expect(site.files).toEqual(['a.pdf', 'b.pdf']);

  jest.mocked(pickDocuments).mockImplementationOnce(async () => {
    site.revision += 1;
    return picked('c.pdf');
  });
  await addTaskFile('t1', 'material', 'file');
  expect(site.files).toEqual(['a.pdf', 'b.pdf', 'c.pdf']);
  expect(uploadFile).toHaveBeenCalledTimes(3);
  expect(useToast.getState().message).toBe('已添加');
});

test('a photo that others couldn’t show goes up as a JPEG', async () => {
  const site = strictSite();
  jest.mocked(pickFromLibrary).mockResolvedValue(picked('IMG_0042.HEIC'));
  await addTaskFile('t1', 'material', 'photo');
  expect(uploadFile).toHaveBeenLastCalledWith('file:///IMG_0042.HEIC.jpg', 'IMG_0042.jpg', expect.anything());
  expect(site.files).toEqual(['IMG_0042.jpg']);
  expect(photoName('  ', 5)).toBe('IMG_5.jpg');
});

test('a file that didn’t get there waits with its name, and only what is missing is tried again', async () => {
  const { result } = renderHook(() => useTaskUploads('t1', 'material'));
  const shown = () => result.current.map(({ added, percent }) => [added.file.name, percent]);
  fakeSite({ 'GET /tasks/t1': { body: task() }, 'POST /tasks/t1/files': 'offline' });
  jest.mocked(pickDocuments).mockResolvedValue(picked('a.pdf'));
  await act(() => addTaskFile('t1', 'material', 'file'));
  expect(shown()).toEqual([['a.pdf', null]]);
  const site = strictSite();
  await act(() => bring(result.current[0]!.added));
  expect([shown(), site.files, jest.mocked(uploadFile).mock.calls.length]).toEqual([[], ['a.pdf'], 1]);
});
