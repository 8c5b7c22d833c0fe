import { SendMessageInput } from '@/contracts/conversations';
import type { MentionCandidate } from '@/features/messages/mention-candidates';
import {
  addPicked,
  admitFiles,
  canPressSend,
  checkSend,
  type DraftAttachment,
  insertMention,
  joinTranscript,
  MAX_UPLOAD_BYTES,
  mentionOptions,
  mentionQueryOf,
  mentionsToSend,
  sendPayload,
  withSeed,
} from './composer-rules';

const zhang = { type: 'member', employeeId: '11111111-1111-1111-1111-111111111111', name: '张三' } as const;
const dollar = { type: 'member', employeeId: '22222222-2222-2222-2222-222222222222', name: "$&$'" } as const;
const all = { type: 'all', name: '所有人' } as const;
const assistant = { type: 'my_assistant', name: '小智' } as const;

test('a draft takes the first files that are small enough and find room', () => {
  const files = [{ size: MAX_UPLOAD_BYTES }, { size: MAX_UPLOAD_BYTES + 1 }, { size: null }, {}];
  expect(admitFiles(files, 3)).toEqual({
    accepted: [files[0], files[2]],
    errors: ['单个文件不超过 200 MB', '一条消息最多 5 个附件'],
  });
  expect(admitFiles([{}], 7)).toEqual({ accepted: [], errors: ['一条消息最多 5 个附件'] });
  expect(admitFiles(files.slice(2), 0).errors).toEqual([]);
});

test.each([
  ['@', ''],
  ['写给a@b@c', 'c'],
  ['@张三 ', null],
  ['@张\u3000三', null],
  [`@${'x'.repeat(20)}`, 'x'.repeat(20)],
  [`@${'x'.repeat(21)}`, null],
  ['', null],
])('the mention begun in "%s" is %p', (text, query) => expect(mentionQueryOf(text)).toBe(query));

test('options are those whose name holds what was typed', () => {
  const candidates = [all, assistant, { ...zhang, name: 'Zhang San' }];
  expect(mentionOptions(candidates, 'SAN')).toEqual([candidates[2]]);
  expect(mentionOptions(candidates, '')).toEqual(candidates);
  expect(mentionOptions(candidates, null)).toEqual([]);
});

// What was picked, and what was done to the text afterwards.
test.each<[string, MentionCandidate[], (text: string) => string, unknown[]]>([
  ['kept', [zhang], (text) => `${text}请看`, [{ type: 'member', employeeId: zhang.employeeId }]],
  ['picked twice', [zhang, zhang], (text) => text, [{ type: 'member', employeeId: zhang.employeeId }]],
  ['deleted', [zhang, all], (text) => text.replace('@张三', ''), [{ type: 'all' }]],
  ['half deleted', [zhang], () => '@张', []],
  ['written like a pattern', [dollar], (text) => text, [{ type: 'member', employeeId: dollar.employeeId }]],
  ['everyone and the assistant', [all, assistant], (text) => text, [{ type: 'all' }, { type: 'my_assistant' }]],
  ['without an id', [{ type: 'member', name: '张三' }], (text) => text, []],
])('a mention that was %s', (_, candidates, edit, mentions) => {
  const text = candidates.reduce((before, candidate) => insertMention(`${before}@`, candidate), '');
  const picked = candidates.reduce<MentionCandidate[]>(addPicked, []);
  expect(mentionsToSend(edit(text), picked)).toEqual(mentions);
});

const attachment = (status: DraftAttachment['status']): DraftAttachment => ({
  localId: status,
  name: 'a.pdf',
  size: 3,
  image: false,
  progress: 0,
  status,
  ...(status === 'done' && { fileRecordId: 'f1' }),
});
const sent = { fileRecordId: 'f1', name: 'a.pdf', size: 3 };

type SendCase = [text: string, DraftAttachment['status'][], attachmentOnly: boolean, unknown, canPress: boolean];

test.each<SendCase>([
  [' \n', [], true, null, false],
  ['', ['done'], false, '请为文件补充一句说明再发送', true],
  ['', ['done'], true, { text: '', attachments: [sent] }, true],
  ['', ['failed'], true, null, false],
  [' hi ', ['failed'], false, { text: 'hi', attachments: [] }, true],
  ['hi', ['done', 'uploading'], true, '文件还在上传中，请稍候', false],
  ['hi', ['failed', 'done'], false, { text: 'hi', attachments: [sent] }, true],
])('"%s" with files %p, alone allowed: %p', (text, statuses, attachmentOnly, result, canPress) => {
  const attachments = statuses.map(attachment);
  const refused = result === null || typeof result === 'string';
  const check = refused ? { ok: false, error: result } : { ok: true, ...result };
  expect(checkSend({ text, attachments, picked: [] }, attachmentOnly)).toEqual(check);
  expect(canPressSend(text, attachments)).toBe(canPress);
});

const crowd = Array.from({ length: 21 }, (_, n) => ({ ...zhang, employeeId: `${n}`, name: `${n}号` }));

test.each([
  ['a longer text than the site takes', '好'.repeat(5001), '最多 5000 个字符，当前 5001 个'],
  ['more names than the site takes', crowd.map(({ name }) => `@${name}`).join(' '), '一条消息最多提及 20 人'],
])('%s is not sent', (_, text, error) => {
  expect(checkSend({ text, attachments: [], picked: crowd }, false)).toEqual({ ok: false, error });
});

test.each([
  ['untouched', '帮我规划一个项目：', '帮我规划一个项目：'],
  ['gone on with', '早\n帮我规划一个项目： 官网', '早\n帮我规划一个项目： 官网'],
  ['nowhere', '早', '早\n帮我规划一个项目： '],
])('the beginning of a sentence that the app has prepared stands there once: %s', (_, text, whole) => {
  expect(withSeed(text, '帮我规划一个项目： ')).toBe(whole);
});

test('a message carries only what it has, and the site takes it', () => {
  expect(sendPayload('hi', [], [], null)).toEqual({ text: 'hi' });
  const quote = { kind: 'message', refId: 'm1', title: '张三' } as const;
  const full = sendPayload('', [sent], [{ type: 'all' }], quote);
  expect(SendMessageInput.parse(full)).toEqual({ text: '', attachments: [sent], mentions: [{ type: 'all' }], quote });
});

test.each([
  ['你好', '你好 世界'],
  ['a ', 'a 世界'],
  ['a\n', 'a\n世界'],
  ['', '世界'],
])('dictating behind "%s" gives "%s"', (before, joined) => expect(joinTranscript(before, '世界')).toBe(joined));
