import { act, renderHook } from '@testing-library/react-native';
import { storage } from '@/platform/storage';
import { EMPTY_DRAFT, getDraft, useDrafts } from './drafts.data';
import { useStoredDrafts } from './stored-drafts.data';

const open = async (employeeId: string | null) => {
  const view = renderHook(({ id }: { id: string | null }) => useStoredDrafts(id), { initialProps: { id: employeeId } });
  await act(async () => {});
  return view;
};

/** The system ends the app: its memory goes, and nothing is told. */
const endApp = () => useDrafts.setState(useDrafts.getInitialState(), true);

const file = { localId: '1', name: 'a.png', size: 1, image: true, progress: 40, status: 'uploading' } as const;

beforeEach(() => {
  endApp();
  return storage.remove('vl.drafts');
});

test('brings back what was written when the system had ended the app, without its files', async () => {
  await open('lin');
  act(() => useDrafts.getState().patch('c1', { text: '周四的评审', attachments: [file] }));
  const stored = await storage.get('vl.drafts');
  endApp();
  await storage.set('vl.drafts', stored ?? '');
  await open('lin');
  expect(getDraft('c1')).toEqual({ ...EMPTY_DRAFT, text: '周四的评审' });
});

test('shows nobody what somebody else wrote', async () => {
  await storage.set('vl.drafts', JSON.stringify({ employeeId: 'lin', drafts: { c1: { ...EMPTY_DRAFT, text: 'x' } } }));
  await open('chen');
  expect(getDraft('c1')).toEqual(EMPTY_DRAFT);
});

test('leaves nothing on the device after a sign-out', async () => {
  const view = await open('lin');
  act(() => useDrafts.getState().patch('c1', { text: 'x' }));
  view.rerender({ id: null });
  await act(async () => {});
  expect(await storage.get('vl.drafts')).toBeNull();
});
