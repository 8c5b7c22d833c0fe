import { addPromptHost, answerRationale, usePrompts } from '@/core/prompts/prompts';
import { queryClient } from '@/core/query/query-client';
import { sessionKey } from '@/core/session/session';
import * as system from '@/platform/notifications';
import { storage } from '@/platform/storage';
import { isOptedOut, setOptedOut } from './opt-out';
import { offerPermission, RATIONALE_SNOOZE_MS } from './permission-offer';

jest.mock('@/platform/notifications');
const phone = jest.mocked(system);
let mockInFront = Promise.resolve();
jest.mock('@/platform/until-in-front', () => ({ untilInFront: () => mockInFront }));

const signIn = (employeeId: string) => queryClient.setQueryData(sessionKey, { employeeId });
const DISMISSED = 'lin vl.push.rationaleDismissedAt';
const ask = { status: 'undetermined', canAskAgain: true } as const;

beforeAll(() => void addPromptHost());

beforeEach(() => {
  jest.clearAllMocks();
  localStorage.clear();
  signIn('lin');
  phone.getNotificationPermission.mockResolvedValue(ask);
  phone.askNotificationPermission.mockResolvedValue(ask);
  phone.setNotificationChannel.mockResolvedValue();
});

/** Makes the offer and answers it; whether it was made at all. */
async function offer(answer: boolean, signal = new AbortController().signal): Promise<boolean> {
  let isMade = false;
  const stop = usePrompts.subscribe(({ rationale }) => {
    if (!rationale) return;
    isMade = true;
    answerRationale(answer);
  });
  await offerPermission(signal);
  stop();
  return isMade;
}

test('rests for a week after "later", and never comes back after "allow"', async () => {
  expect(await offer(false)).toBe(true);
  expect(await offer(true)).toBe(false);
  expect(phone.askNotificationPermission).not.toHaveBeenCalled();

  await storage.set(DISMISSED, String(Date.now() - RATIONALE_SNOOZE_MS));
  expect(await offer(true)).toBe(true);
  expect(await storage.get(DISMISSED)).toBeNull();
  const [channel, question] = [phone.setNotificationChannel, phone.askNotificationPermission].map(
    ({ mock }) => mock.invocationCallOrder[0]!,
  );
  expect(channel).toBeLessThan(question!);
});

test.each([
  ['is allowed already', () => phone.getNotificationPermission.mockResolvedValue({ ...ask, status: 'granted' })],
  ['can be asked no more', () => phone.getNotificationPermission.mockResolvedValue({ ...ask, canAskAgain: false })],
  ['was switched off in the app', () => setOptedOut(true)],
])('explains nothing that %s', async (_, arrange) => {
  await arrange();
  expect(await offer(true)).toBe(false);
  await setOptedOut(false);
});

test('waits for somebody who has put the phone away right after signing in', async () => {
  let comeBack = () => {};
  mockInFront = new Promise((done) => {
    comeBack = done;
  });
  const offering = offer(false);
  await new Promise((done) => setTimeout(done));
  expect(phone.getNotificationPermission).not.toHaveBeenCalled();
  comeBack();
  expect(await offering).toBe(true);
});

test('explains nothing to somebody who has gone', async () => {
  expect(await offer(true, AbortSignal.abort())).toBe(false);
});

test('what one person has put off or switched off is not decided for whoever gets the phone next', async () => {
  expect(await offer(false)).toBe(true);
  signIn('chen');
  expect(await offer(false)).toBe(true);
  await setOptedOut(true);
  signIn('wei');
  expect(await isOptedOut()).toBe(false);
  signIn('chen');
  expect(await isOptedOut()).toBe(true);
});
