import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { fileFacts, sendFile } from '@/platform/files';
import { postFile, uploadFile } from './upload';

// Node has neither local files nor the browser's way to send them.
jest.mock('@/platform/files');
const facts = jest.mocked(fileFacts);
const send = jest.mocked(sendFile);

const record = { recordId: 'r1', name: 'a b.txt', size: 3 };
const place = { url: 'https://storage.example/put', contentType: 'text/plain', key: 'k1' };

beforeEach(() => {
  jest.resetAllMocks();
  facts.mockResolvedValue({ size: 3, mime: 'text/plain' });
  send.mockResolvedValue({ status: 200, body: JSON.stringify(record) });
});

test('puts the bytes where the site says, without telling that place who sends them', async () => {
  const calls = fakeSite({ 'POST /files/uploads': { body: place }, 'POST /files/uploads/finish': { body: record } });
  const onProgress = jest.fn();
  send.mockImplementation(async (_, transfer) => {
    transfer.onProgress?.(1, 3);
    transfer.onProgress?.(0, 0);
    return { status: 201, body: '' };
  });
  expect(await uploadFile('file:///a', 'a b.txt', { onProgress })).toEqual(record);
  const file = { name: 'a b.txt', size: 3, mime: 'text/plain' };
  expect(calls.map(({ body }) => body)).toEqual([file, { uploadKey: 'k1', ...file }]);
  expect(send.mock.calls[0]![1]).toMatchObject({ method: 'PUT', url: place.url });
  expect(send.mock.calls[0]![1].headers).toEqual({ 'Content-Type': 'text/plain' });
  expect(onProgress.mock.calls).toEqual([[33]]);
});

test.each([
  ['an empty file', { size: 0, mime: null }, 'a b.txt', [], 'a%20b.txt'],
  ['a file that tells nothing', null, 'a b.txt', [], 'a%20b.txt'],
  ['an older site', { size: 3, mime: null }, 'a&b', ['POST /files/uploads'], 'a%26b'],
])('sends the bytes through the site for %s', async (_, found, name, asked, written) => {
  const calls = fakeSite();
  facts.mockResolvedValue(found);
  expect(await uploadFile('file:///a', name)).toEqual(record);
  expect(routesOf(calls)).toEqual(asked);
  expect(send.mock.calls[0]![1]).toMatchObject({
    method: 'POST',
    url: expect.stringContaining(`/api/v1/files/upload?name=${written}`),
    headers: { 'X-Client': 'android', 'Content-Type': 'application/octet-stream' },
  });
});

test('a file that the site has taken counts as uploaded, however little the site tells of it', async () => {
  fakeSite({ 'POST /files/uploads': { body: place }, 'POST /files/uploads/finish': { body: { recordId: 'r1' } } });
  expect(await uploadFile('file:///a', 'a b.txt')).toEqual(record);
});

test('a file is there once and sent once, also when the line goes before the site has said so', async () => {
  jest.useFakeTimers();
  const library: object[] = [];
  let hasLine = true;
  const calls = fakeSite({
    'POST /files/uploads': { body: place },
    'POST /files/uploads/finish': () => {
      if (!hasLine) return 'offline';
      if (library.length) return { status: 404 };
      library.push({ id: 'r1', name: 'a b.txt', size: 3, createdAt: new Date().toISOString() });
      hasLine = false;
      return 'offline';
    },
    'GET /files?keyword=a%20b.txt': () => ({
      body: [{ id: 'r0', name: 'a b.txt', size: 3, createdAt: '' }, ...library],
    }),
  });
  const failed = expect(uploadFile('file:///lost', 'a b.txt')).rejects.toMatchObject({ code: 'NETWORK' });
  await jest.advanceTimersByTimeAsync(60_000);
  await failed;
  const again = uploadFile('file:///lost', 'a b.txt');
  await jest.advanceTimersByTimeAsync(5000);
  hasLine = true;
  await jest.advanceTimersByTimeAsync(5000);
  expect(await again).toEqual(record);
  expect(send).toHaveBeenCalledTimes(1);
  expect(routesOf(calls).filter((route) => route === 'POST /files/uploads')).toHaveLength(1);
  jest.useRealTimers();
});

test('a refusal at any step is the failure of the upload', async () => {
  fakeSite({ 'POST /files/uploads': { status: 500 } });
  await expect(uploadFile('file:///a', 'a')).rejects.toMatchObject({ code: 'INTERNAL', status: 500 });

  fakeSite({ 'POST /files/uploads': { body: place } });
  send.mockResolvedValue({ status: 403, body: '' });
  await expect(uploadFile('file:///a', 'a')).rejects.toMatchObject({
    code: 'UPLOAD_FAILED',
    status: 403,
    message: '上传失败（403）',
  });

  send.mockResolvedValue({ status: 413, body: '{"code":"STORAGE_QUOTA_EXCEEDED","message":"空间不足"}' });
  await expect(postFile('file:///a', '/settings/avatar')).rejects.toMatchObject({
    code: 'STORAGE_QUOTA_EXCEEDED',
    message: '空间不足',
  });
});
