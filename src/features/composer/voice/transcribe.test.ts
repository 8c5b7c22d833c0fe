import { transcribeWav } from './transcribe';

const NETWORK = '网络连接失败，请检查网络后重试';
const wav = new Uint8Array(44);

/** Answers with a stream that arrives in pieces of so many bytes. */
function answer(text: string, pieceBytes: number, init?: ResponseInit) {
  const bytes = new TextEncoder().encode(text);
  const body = new ReadableStream({
    start(stream) {
      for (let at = 0; at < bytes.length; at += pieceBytes) stream.enqueue(bytes.slice(at, at + pieceBytes));
      stream.close();
    },
  });
  const fetch = jest.fn(async (_url: string) => new Response(body, init));
  globalThis.fetch = fetch as unknown as typeof globalThis.fetch;
  return fetch;
}

const EVENTS = [
  ': warming up\r\n\r\n',
  'event: piece\r\ndata: {"delta":"下周"}\r\n\r\n',
  'data: not JSON\n\n',
  'data:{"delta":\ndata: "一开"}\n\n',
  'data: {"text":"ignored"}\n\n',
  'data: {"delta":"会","done":true,"text":""}',
].join('');

test.each([1, 2, 7, 10_000])('an answer in pieces of %d bytes gives its whole text', async (pieceBytes) => {
  const fetch = answer(EVENTS, pieceBytes);
  const seen: string[] = [];
  await expect(transcribeWav(wav, 12.34, { onText: (text) => seen.push(text) })).resolves.toBe('下周一开会');
  expect(seen).toEqual(['下周', '下周一开', '下周一开会']);
  expect(fetch.mock.calls[0]![0]).toMatch(/\/api\/v1\/transcribe\?seconds=12\.3$/);
});

test('the final text takes the place of its pieces', async () => {
  answer('data: {"delta":"下周以"}\n\ndata: {"done":true,"text":"下周一。"}\n\n', 10_000);
  await expect(transcribeWav(wav, 1)).resolves.toBe('下周一。');
});

test.each([
  ['an error in the stream', 'data: {"delta":"下"}\n\ndata: {"error":"今日额度已用完"}\n\n', 200, '今日额度已用完'],
  ['an answer that stops in between', 'data: {"delta":"下周"}\n\n', 200, '语音识别失败'],
  ["a gateway's page", '<html>', 200, '语音识别失败'],
  ['a refusal', '{"message":"录音太长"}', 413, '录音太长'],
  ['a refusal without a reason', '<html>', 502, '语音识别失败'],
])('%s tells its reason', async (_, text, status, message) => {
  answer(text, 10_000, { status });
  await expect(transcribeWav(wav, 1)).rejects.toThrow(message);
});

test('a missing connection and one that breaks off are told apart', async () => {
  globalThis.fetch = async () => Promise.reject(new TypeError('Network request failed'));
  await expect(transcribeWav(wav, 1)).rejects.toThrow(NETWORK);
  const body = new ReadableStream({ pull: (stream) => stream.error(new Error('reset')) });
  globalThis.fetch = async () => new Response(body);
  await expect(transcribeWav(wav, 1)).rejects.toThrow('语音识别失败');
});
