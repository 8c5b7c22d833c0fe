import { File, UploadType } from 'expo-file-system';
import { sendFile } from './files';

test.each(['PUT', 'POST'] as const)('the system sends the bytes alone, by %s', async (method) => {
  const upload = jest.spyOn(File.prototype, 'upload').mockResolvedValue({ status: 201, body: '{}', headers: {} });
  const headers = { 'Content-Type': 'text/plain' };
  const answer = await sendFile('file:///a', { method, url: 'https://storage.example/put', headers });
  expect(answer).toEqual({ status: 201, body: '{}' });
  const [url, { httpMethod = 'POST', uploadType = UploadType.BINARY_CONTENT, ...sent } = {}] = upload.mock.lastCall!;
  expect({ url, httpMethod, uploadType }).toEqual({
    url: 'https://storage.example/put',
    httpMethod: method,
    uploadType: UploadType.BINARY_CONTENT,
  });
  expect(sent.headers).toEqual(headers);
});
