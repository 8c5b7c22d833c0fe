import { ApiError } from '@/core/http/client';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { setRouteContext } from '@/core/links/route-context';
import { signOut } from '@/core/session/session';
import { useUnsentIn } from '@/features/conversations/sending/unsent-in.data';
import { useToast } from '@/ui/toast';
import { polishDraft, sendDraft } from './composer.data';
import { type ComposerDraft, type DraftAttachment, EMPTY_DRAFT, goBack, takeNext } from './composer-rules';
import { forgetSent, getDraft, useDrafts } from './drafts.data';

const KEY = 'c1';
const PLACE = { key: KEY, name: '官网改版' };
const { patch } = useDrafts.getState();
const zhang = { type: 'member', employeeId: 'e1', name: '张三' } as const;
const file = (id: string): DraftAttachment => ({
  localId: id,
  name: `${id}.pdf`,
  size: 3,
  image: false,
  progress: 100,
  status: 'done',
  fileRecordId: id,
});
const ANY_TWO = [expect.anything(), expect.anything()] as const;
/** As its writer knows. */
const inVain = (draft: ComposerDraft): ComposerDraft => ({ ...draft, to: PLACE.name, hasFailed: true });
const written: ComposerDraft = {
  text: '@张三 请看 ',
  attachments: [file('f1')],
  quote: { kind: 'message', refId: 'm1', title: '李四' },
  picked: [zhang],
};

beforeEach(() => {
  useDrafts.setState({ drafts: {} });
  useToast.getState().hide();
  setRouteContext({ path: '/', conversationId: KEY, projectId: null });
});

test('a sent message leaves nothing behind, but for what was written meanwhile', async () => {
  patch(KEY, written);
  const send = jest.fn(async () => expect(getDraft(KEY)).toEqual(EMPTY_DRAFT));
  await sendDraft(PLACE, false, send);
  const attachments = [{ fileRecordId: 'f1', name: 'f1.pdf', size: 3 }];
  expect(send.mock.calls).toEqual([['@张三 请看', attachments, [{ type: 'member', employeeId: 'e1' }], written.quote]]);
  expect(useDrafts.getState().drafts).toEqual({});

  patch(KEY, written);
  await sendDraft(PLACE, false, async () => patch(KEY, { text: '还有' }));
  expect(getDraft(KEY)).toEqual({ ...EMPTY_DRAFT, text: '还有' });
});

test('a failed message comes back, and takes nothing from what was written meanwhile', async () => {
  const fail = async () => {
    throw new ApiError('FORBIDDEN', '对方已离职', 403);
  };
  patch(KEY, written);
  await sendDraft(PLACE, false, fail);
  expect(getDraft(KEY)).toEqual(inVain(written));
  expect(useUnsentIn.getState()).toEqual([KEY]);
  expect(useToast.getState()).toMatchObject({ message: '对方已离职', tone: 'error' });

  const li = { type: 'member', employeeId: 'e2', name: '李四' } as const;
  await sendDraft(PLACE, false, () => {
    patch(KEY, { text: '@李四 你好', picked: [li], attachments: [file('f2')] });
    return fail();
  });
  const next = { text: '@李四 你好', picked: [li], attachments: [file('f2')], quote: null };
  expect(getDraft(KEY)).toEqual({ ...next, waiting: [inVain(written)] });
  // It takes its turn once the field is free.
  await sendDraft(PLACE, false, async () => {});
  expect(getDraft(KEY)).toEqual(inVain(written));
  patch(KEY, EMPTY_DRAFT);
  expect(useUnsentIn.getState()).toEqual([]);
});

test('two messages that neither arrive stay two, each with its own files and quote, and go out in their order', async () => {
  const other = { ...written, text: '这一张也看', quote: null, attachments: [file('f2')] };
  const fail: (() => void)[] = [];
  const never = () => new Promise<void>((_, reject) => void fail.push(() => reject(new ApiError('NETWORK', '', 0))));
  const pressed = [written, other].map((draft) => {
    patch(KEY, draft);
    return sendDraft(PLACE, false, never);
  });
  for (const one of fail) one();
  await Promise.all(pressed);
  expect(getDraft(KEY)).toEqual({ ...inVain(written), waiting: [inVain(other)] });
  const said: string[] = [];
  for (let count = 0; count < 3; count++) await sendDraft(PLACE, false, async (text) => void said.push(text));
  expect(said).toEqual(['@张三 请看', '这一张也看']);
});

test('a message comes back also when the site turns out to have the one before it, which had failed, too', async () => {
  const fail: (() => void)[] = [];
  const never = () => new Promise<void>((_, reject) => void fail.push(() => reject(new ApiError('NETWORK', '', 0))));
  const pressed = ['在吗', '开会了'].map((text) => {
    patch(KEY, { text });
    return sendDraft(PLACE, false, never);
  });
  fail[0]!();
  await pressed[0];
  forgetSent({ conversationId: KEY, words: { text: '在吗' } });
  fail[1]!();
  await pressed[1];
  expect(getDraft(KEY).text).toBe('开会了');
});

test('what was added to a message that the site has after all was sent nowhere, and not in vain', async () => {
  patch(KEY, { text: '在吗' });
  await sendDraft(PLACE, false, () => Promise.reject(new ApiError('NETWORK', '', 0)));
  patch(KEY, { text: '在吗\n开会了' });
  forgetSent({ conversationId: KEY, words: { text: '在吗' } });
  expect([getDraft(KEY).text, useUnsentIn.getState()]).toEqual(['开会了', []]);
});

test('what is known of one message passes to no other that changes places with it', async () => {
  patch(KEY, { ...written, before: '@张三 看' });
  await sendDraft(PLACE, false, async () => {
    patch(KEY, { text: '在吗', to: PLACE.name });
    throw new ApiError('NETWORK', '', 0);
  });
  patch(KEY, takeNext);
  patch(KEY, takeNext);
  const waiting = [{ ...inVain(written), before: '@张三 看' }];
  expect(getDraft(KEY)).toEqual({ ...EMPTY_DRAFT, text: '在吗', to: PLACE.name, waiting });
});

test('words that were improved and joined by others find back to all that was written', async () => {
  patch(KEY, { text: '请确认。', before: '看看行不行' });
  await sendDraft(PLACE, false, async () => {
    patch(KEY, { text: '在吗' });
    throw new ApiError('NETWORK', '', 0);
  });
  patch(KEY, goBack);
  expect(getDraft(KEY)).toMatchObject({ text: '看看行不行\n在吗', before: '请确认。\n在吗' });
});

test('words that are cut and put in again still mention the same people', () => {
  patch(KEY, { text: written.text, picked: [zhang] });
  patch(KEY, { text: '' });
  patch(KEY, { text: written.text });
  expect(getDraft(KEY).picked).toEqual([zhang]);
});

test.each([
  { open: KEY, said: '对方已离职' },
  { open: 'c2', said: '发给「官网改版」的消息没有发出：对方已离职' },
])('with $open open, a message to c1 that fails says "$said"', async ({ open, said }) => {
  setRouteContext({ path: '/', conversationId: open, projectId: null });
  patch(KEY, written);
  await sendDraft(PLACE, false, () => Promise.reject(new ApiError('FORBIDDEN', '对方已离职', 403)));
  expect(useToast.getState().message).toBe(said);
});

test('files that failed to upload stay, once, whatever becomes of the message', async () => {
  const failed: DraftAttachment = { ...file('f2'), status: 'failed', fileRecordId: undefined };
  for (const outcome of [Promise.resolve(), Promise.reject(new ApiError('ERROR', '', 500))]) {
    useDrafts.setState({ drafts: { [KEY]: { ...written, attachments: [failed, file('f1')] } } });
    const send = jest.fn(() => outcome);
    await sendDraft(PLACE, false, send);
    expect(send).toHaveBeenCalledWith('@张三 请看', [expect.objectContaining({ fileRecordId: 'f1' })], ...ANY_TWO);
    const left = getDraft(KEY).attachments.map(({ localId }) => localId);
    expect(left.sort()).toEqual(getDraft(KEY).text ? ['f1', 'f2'] : ['f2']);
  }
});

test('files that were chosen for the next message, and find no line either, stay out of the one that comes back', async () => {
  const [left, next] = ['f2', 'f3'].map(
    (id): DraftAttachment => ({ ...file(id), status: 'failed', waitsForLine: true }),
  );
  patch(KEY, { ...written, attachments: [file('f1'), left!] });
  await sendDraft(PLACE, false, async () => {
    patch(KEY, ({ attachments }) => ({ attachments: [...attachments, next!] }));
    throw new ApiError('NETWORK', '', 0);
  });
  const waiting = [{ ...inVain(written), attachments: [file('f1'), left] }];
  expect(getDraft(KEY)).toEqual({ ...EMPTY_DRAFT, attachments: [next], waiting });
});

test('the polished text takes the place of exactly the text that was sent for it', async () => {
  const text = ' 这个东西你看看行不行吧 ';
  let meanwhile = () => {};
  const calls = fakeSite({
    'POST /conversations/polish': () => {
      meanwhile();
      return { body: { text: '请确认此方案是否可行。' } };
    },
  });
  patch(KEY, { text });
  await polishDraft(KEY);
  expect(calls[0]?.body).toEqual({ text: text.trim() });
  expect(getDraft(KEY).text).toBe('请确认此方案是否可行。');
  await polishDraft(KEY);
  patch(KEY, goBack);
  expect(getDraft(KEY)).toMatchObject({ text, before: '请确认此方案是否可行。' });

  for (const now of [`${text}！`, '']) {
    patch(KEY, { text });
    meanwhile = () => patch(KEY, { text: now });
    await polishDraft(KEY);
    expect(getDraft(KEY).text).toBe(now);
  }
});

test('a text stays when the site has nothing better to offer', async () => {
  fakeSite({ 'POST /conversations/polish': { body: { text: '' } } });
  patch(KEY, { text: '这个东西你看看行不行吧' });
  await polishDraft(KEY);
  expect(getDraft(KEY).text).toBe('这个东西你看看行不行吧');
  expect(useToast.getState().message).toBe('优化失败，已保留原文');
});

test('signing out forgets every draft, also one whose message fails afterwards', async () => {
  patch(KEY, written);
  patch('c2', written);
  fakeSite();
  useToast.getState().hide();
  await sendDraft(PLACE, false, async () => {
    await signOut();
    throw new ApiError('NETWORK', '网络连接失败，请检查网络后重试', 0);
  });
  expect(useDrafts.getState().drafts).toEqual({});
  expect(useToast.getState().message).toBeNull();
});
