import { fakeSite } from '@/core/http/fake-site.fixture';
import type * as Session from '@/core/session/session';
import { getServer } from '@/core/site/site-store';
import { storage } from '@/platform/storage';
import { EMPTY_DRAFT } from './composer-rules';

const PLACE = `vl.drafts:${getServer().id}`;

const mockDeleted: string[] = [];
jest.mock('@/platform/downloads', () => ({ deleteDownloads: (folder: string) => void mockDeleted.push(folder) }));

type Run = typeof import('./stored-drafts.data') & typeof import('./drafts.data') & typeof Session;

/** The app as it starts: whatever the last run had in memory is gone. */
async function start(employeeId: string, begin = (_: Run) => {}): Promise<Run> {
  let run = {} as Run;
  jest.isolateModules(() => {
    run = { ...require('./drafts.data'), ...require('./stored-drafts.data'), ...require('@/core/session/session') };
  });
  begin(run);
  await run.restoreDrafts(employeeId);
  return run;
}

/** The app as somebody signs in to it. */
async function signInAs(employeeId: string): Promise<Run> {
  fakeSite({ 'POST /auth/login': { body: { session: { employeeId }, token: 'token' } } });
  const run = await start('nobody');
  await run.signIn(employeeId, 'x');
  await run.restoreDrafts(employeeId);
  return run;
}

const file = { localId: '1', name: 'a.png', size: 1, image: true, progress: 40, uri: 'file:///a.png' } as const;
const uploading = { ...file, status: 'uploading' } as const;
const uploaded = { ...file, localId: '2', status: 'done', fileRecordId: 'f' } as const;

beforeEach(() => storage.remove(PLACE));

test('the next start brings back what was written, and what the site had not answered', async () => {
  const { useDrafts } = await start('lin');
  useDrafts.getState().patch('c1', { text: '周四的评审', attachments: [uploading] });
  const sent = { ...EMPTY_DRAFT, text: '在路上', attachments: [uploaded] };
  useDrafts.getState().send('c2', sent, EMPTY_DRAFT);
  useDrafts.getState().patch('c2', { text: '下一条' });

  const { getDraft } = await start('lin');
  expect(getDraft('c1')).toEqual({ ...EMPTY_DRAFT, text: '周四的评审', attachments: [{ ...file, status: 'failed' }] });
  const { uri: _, ...kept } = uploaded;
  const waiting = [{ ...EMPTY_DRAFT, text: '在路上', attachments: [kept] }];
  expect(getDraft('c2')).toEqual({ ...EMPTY_DRAFT, text: '下一条', waiting });
});

test('a text that the link at the start brings along takes the place of nothing, and comes once', async () => {
  const bring = ({ useDrafts }: Run) => useDrafts.getState().patch('c1', { text: '帮我看一下' });
  (await start('lin')).useDrafts.getState().patch('c1', { text: '还没写完' });
  await start('lin', bring);
  const { getDraft } = await start('lin', bring);
  expect(getDraft('c1').text).toBe('还没写完\n帮我看一下');
});

test('words that an older build has left are there, and so are those written after them', async () => {
  const { useDrafts } = await start('lin');
  useDrafts.getState().patch('c1', { text: '旧的' });
  const stored = JSON.parse((await storage.get(PLACE)) ?? '');
  await storage.remove(PLACE);
  await storage.set('vl.drafts', JSON.stringify({ ...stored, value: { c1: { text: '旧的' } } }));

  (await start('lin')).useDrafts.getState().patch('c2', { text: '新的' });
  const { getDraft } = await start('lin');
  expect([getDraft('c1').text, getDraft('c2').text]).toEqual(['旧的', '新的']);
});

test('shows nobody what somebody else wrote', async () => {
  (await start('lin')).useDrafts.getState().patch('c1', { text: 'x' });
  expect((await start('chen')).getDraft('c1')).toEqual(EMPTY_DRAFT);
});

describe('at the end of a sign-in', () => {
  beforeEach(async () => {
    localStorage.clear();
    mockDeleted.length = 0;
    const { useDrafts } = await signInAs('lin');
    useDrafts.getState().patch('c1', { text: 'x' });
  });

  test("the person's own wish leaves nothing on the device, also at the very start", async () => {
    const run = await start('lin');
    expect(run.getDraft('c1').text).toBe('x');
    await run.signOut({ callServer: true });
    expect([run.getDraft('c1').text, await storage.get(PLACE)]).toEqual(['', null]);
    expect(mockDeleted).toContain('DocumentPicker');
  });

  test('the words wait for the same person when the site ended it, and for nobody else', async () => {
    const run = await start('lin');
    await run.signOut();
    expect([run.getDraft('c1').text, mockDeleted]).toEqual(['', []]);
    // Nobody is signed in who could wish to leave.
    await run.signOut({ callServer: true });
    expect((await signInAs('lin')).getDraft('c1').text).toBe('x');

    await run.signOut();
    await signInAs('chen');
    expect([await storage.get(PLACE), mockDeleted]).toEqual([null, expect.arrayContaining(['DocumentPicker'])]);
  });
});
