import { fakeSite } from '@/core/http/fake-site.fixture';
import { signOut } from '@/core/session/session';
import { storage } from '@/platform/storage';
import { EMPTY_DRAFT } from './drafts.data';

type Run = typeof import('./stored-drafts.data') & typeof import('./drafts.data') & { signOut: typeof signOut };

/** The app as it starts: whatever the last run had in memory is gone. */
async function start(employeeId: string): Promise<Run> {
  let run = {} as Run;
  jest.isolateModules(() => {
    run = { ...require('./drafts.data'), ...require('./stored-drafts.data'), ...require('@/core/session/session') };
  });
  await run.restoreDrafts(employeeId);
  return run;
}

const file = { localId: '1', name: 'a.png', size: 1, image: true, progress: 40, uri: 'file:///a.png' } as const;
const uploading = { ...file, status: 'uploading' } as const;
const uploaded = { ...file, localId: '2', status: 'done', fileRecordId: 'f' } as const;

beforeEach(() => storage.remove('vl.drafts'));

test('the next start brings back what was written, and what the site had not answered', async () => {
  const { useDrafts } = await start('lin');
  useDrafts.getState().patch('c1', { text: '周四的评审', attachments: [uploading] });
  const sent = { ...EMPTY_DRAFT, text: '在路上', attachments: [uploaded] };
  useDrafts.getState().send('c2', sent, EMPTY_DRAFT);
  useDrafts.getState().patch('c2', { text: '下一条' });

  const { getDraft } = await start('lin');
  expect(getDraft('c1')).toEqual({ ...EMPTY_DRAFT, text: '周四的评审', attachments: [{ ...file, status: 'failed' }] });
  const { uri: _, ...kept } = uploaded;
  expect(getDraft('c2')).toEqual({ ...EMPTY_DRAFT, text: '在路上\n下一条', attachments: [kept] });
});

test('shows nobody what somebody else wrote', async () => {
  (await start('lin')).useDrafts.getState().patch('c1', { text: 'x' });
  expect((await start('chen')).getDraft('c1')).toEqual(EMPTY_DRAFT);
});

test('only a sign-out leaves nothing on the device, also one at the very start', async () => {
  fakeSite();
  const run = await start('lin');
  run.useDrafts.getState().patch('c1', { text: 'x' });
  const left = await storage.get('vl.drafts');
  expect(left).toContain('x');
  await run.signOut();
  expect(await storage.get('vl.drafts')).toBeNull();

  await storage.set('vl.drafts', left!);
  await signOut();
  expect(await storage.get('vl.drafts')).toBeNull();
});
