import type { ConsentRecord } from '@/contracts/client';
import { type Call, fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { sessionKey } from '@/core/session/session';
import { setToken } from '@/core/site/token';
import { storage } from '@/platform/storage';
import { recordConsent, syncConsents } from './consent-sync';
import { currentVersion, hasConsent, loadConsents, pendingConsents, setConsent, setPendingConsents } from './consents';

const GET = 'GET /settings/consents';
const POST = 'POST /settings/consents';
const version = '2026-10-08';
const accepted: ConsentRecord = { kind: 'ai_services', version, acceptedAt: '2026-10-09T08:00:00Z' };
const withdrawn: ConsentRecord = { ...accepted, withdrawnAt: '2026-10-10T08:00:00Z' };

const siteWith = (...consents: ConsentRecord[]) => ({
  body: { current: { privacy: version, ai_services: version }, consents },
});
const sentBy = (calls: Call[]) => calls.flatMap(({ route, body }) => (route === POST ? [body] : []));

async function signInAs(employeeId: string) {
  await setToken(`${employeeId}-token`);
  queryClient.setQueryData(sessionKey, { employeeId });
}

beforeEach(async () => {
  localStorage.clear();
  await loadConsents();
  await signInAs('lin');
});

test('the statement accepted before the sign-in reaches the site, also over an older withdrawal', async () => {
  await setConsent('privacy', true);
  expect(hasConsent('privacy')).toBe(true);
  const privacy = { ...withdrawn, kind: 'privacy' };
  const calls = fakeSite({
    [POST]: () => {
      privacy.withdrawnAt = undefined;
      return { status: 204 };
    },
    [GET]: () => siteWith(privacy),
  });
  await syncConsents('lin');
  expect(sentBy(calls)).toEqual([{ kind: 'privacy', version, accepted: true }]);
  expect([hasConsent('privacy'), pendingConsents()]).toEqual([true, []]);
});

test('a new version asks everybody again', async () => {
  await setConsent('privacy', true);
  const current = { privacy: '2027-01-01', ai_services: version };
  fakeSite({ [POST]: { status: 204 }, [GET]: { body: { current, consents: [] } } });
  await syncConsents('lin');
  expect(hasConsent('privacy')).toBe(false);
  await setConsent('privacy', true);
  expect([hasConsent('privacy'), currentVersion('privacy')]).toEqual([true, '2027-01-01']);
});

test('nobody who accepted a new version elsewhere is asked here, not even for a moment', async () => {
  await setConsent('privacy', true);
  await setPendingConsents([]);
  const current = { privacy: '2027-01-01', ai_services: version };
  const consents = [{ kind: 'privacy', version: '2027-01-01', acceptedAt: '2027-01-02T08:00:00Z' }];
  fakeSite({ [GET]: { body: { current, consents } } });
  const held: boolean[] = [];
  const write = jest.spyOn(storage, 'set').mockImplementation(async () => void held.push(hasConsent('privacy')));
  await syncConsents('lin');
  write.mockRestore();
  expect([currentVersion('privacy'), held]).toEqual(['2027-01-01', [true]]);
});

test('a decision waits from the start and survives the end of the app', async () => {
  await setConsent('ai_services', false);
  await new Promise<void>((asked) => {
    fakeSite({
      [POST]: () => {
        asked();
        return new Promise(() => {});
      },
    });
    void recordConsent('ai_services', false);
  });
  await loadConsents();
  const calls = fakeSite({ [POST]: 'offline', [GET]: siteWith(accepted) });
  await syncConsents('lin');
  expect(routesOf(calls)).toEqual([POST]);
  expect(hasConsent('ai_services', 'lin')).toBe(false);
});

test("one employee's decision is never sent as another one's", async () => {
  fakeSite({ [POST]: 'offline' });
  await setConsent('ai_services', true, { employeeId: 'lin' });
  await recordConsent('ai_services', true);

  await signInAs('chen');
  expect(hasConsent('ai_services', 'chen')).toBe(false);
  const calls: Call[] = fakeSite({
    [POST]: { status: 204 },
    [GET]: () => siteWith(...(sentBy(calls).length ? [accepted] : [])),
  });
  await syncConsents('chen');
  expect(routesOf(calls)).toEqual([GET]);

  await signInAs('lin');
  await syncConsents('lin');
  expect(sentBy(calls)).toEqual([{ kind: 'ai_services', version, accepted: true }]);
});

test('the late failure of an older decision leaves the newer one alone', async () => {
  let failOlder = () => {};
  const older = new Promise<'offline'>((resolve) => {
    failOlder = () => resolve('offline');
  });
  fakeSite({ [POST]: ({ body }) => ((body as { accepted: boolean }).accepted ? older : 'offline') });
  const first = recordConsent('ai_services', true);
  await recordConsent('ai_services', false);
  failOlder();
  await first;
  expect(pendingConsents()).toEqual([{ kind: 'ai_services', version, accepted: false, employeeId: 'lin' }]);
});

test('what is decided while the site is asked holds over its answer', async () => {
  await setConsent('ai_services', true, { employeeId: 'lin' });
  fakeSite({
    [POST]: { status: 204 },
    [GET]: async () => {
      await setConsent('ai_services', false);
      await recordConsent('ai_services', false);
      return siteWith(accepted);
    },
  });
  await syncConsents('lin');
  expect(hasConsent('ai_services', 'lin')).toBe(false);
});

test('a sync that outlives its employee changes nothing for the next one', async () => {
  fakeSite({
    [GET]: async () => {
      await signInAs('chen');
      return siteWith(accepted);
    },
  });
  await syncConsents('lin');
  expect(hasConsent('ai_services')).toBe(false);
});

test.each([
  ['accepted on the site only', false, [accepted], true, 0],
  ['withdrawn on the site', true, [withdrawn], false, 0],
  ['accepted here only', true, [], true, 1],
  ['accepted nowhere', false, [], false, 0],
])('the notice %s', async (_, here, onSite, holds, sent) => {
  await setPendingConsents([]);
  if (here) await setConsent('ai_services', true, { employeeId: 'lin' });
  const calls = fakeSite({ [POST]: { status: 204 }, [GET]: siteWith(...onSite) });
  await syncConsents('lin');
  expect(hasConsent('ai_services', 'lin')).toBe(holds);
  expect(sentBy(calls)).toHaveLength(sent);
});
