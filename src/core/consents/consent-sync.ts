import { createStore, useStore } from 'zustand';
import {
  CONSENT_KINDS,
  type ConsentKind,
  type ConsentRecord,
  ConsentsDto,
  CURRENT_CONSENT_VERSIONS,
  consentInForce,
} from '@/contracts/client';
import { api } from '@/core/http/client';
import { onSignedOut, sessionNow } from '@/core/session/session';
import { getToken, peekToken } from '@/core/site/token';
import {
  acceptedVersion,
  currentVersion,
  hasConsent,
  pendingConsents,
  setConsent,
  setCurrentVersions,
  setPendingConsents,
  type WaitingConsent,
  withWaiting,
} from './consents';

const CONSENTS_PATH = '/settings/consents';

type SiteConsents = { current: Record<ConsentKind, string>; consents: ConsentRecord[] };

async function fetchConsents(): Promise<SiteConsents | null> {
  const { data } = ConsentsDto.safeParse(await api.get(CONSENTS_PATH).catch(() => null));
  return data ? { current: { ...CURRENT_CONSENT_VERSIONS, ...data.current }, consents: data.consents } : null;
}

/** Tells the site of an employee's decision, now or, when that fails, at a later sync. */
export async function recordConsent(
  kind: ConsentKind,
  accepted: boolean,
  employeeId = sessionNow()?.employeeId,
): Promise<void> {
  const decision = { kind, version: currentVersion(kind), accepted, employeeId };
  // It waits from the start: the app may end before the request does.
  await setPendingConsents(withWaiting(decision));
  await send(decision);
}

/** Newer decisions may have come while the site was being told; only this very one is settled by its answer. */
async function send(decision: WaitingConsent): Promise<void> {
  const { kind, version, accepted } = decision;
  try {
    await api.post(CONSENTS_PATH, { kind, version, accepted });
  } catch {
    return;
  }
  await setPendingConsents(pendingConsents().filter((waiting) => waiting !== decision));
}

/** What waits for this employee. A decision that names nobody is that of whoever signs in next. */
const waitingOf = (employeeId: string): WaitingConsent[] =>
  pendingConsents().filter((waiting) => (waiting.employeeId ?? employeeId) === employeeId);

/** Whose decisions were last compared with the site, successfully or not. */
const comparedFor = createStore<string | null>(() => null);
export const useConsentsCompared = (employeeId?: string): boolean => useStore(comparedFor) === employeeId;
// The same person may have decided elsewhere until the next sign-in.
onSignedOut(() => comparedFor.setState(null, true));

/** Makes the device and the site agree on what this employee decided. */
export async function syncConsents(employeeId: string): Promise<void> {
  await sendAndCompare(employeeId);
  comparedFor.setState(employeeId, true);
}

async function sendAndCompare(employeeId: string): Promise<void> {
  const token = await getToken();
  const isSignedIn = () => peekToken() === token;

  for (const decision of waitingOf(employeeId)) {
    if (isSignedIn()) await send(decision);
  }
  // What the site says is out of date while it lacks a decision made here.
  if (!isSignedIn() || waitingOf(employeeId).length) return;

  const before = CONSENT_KINDS.map(acceptedVersion);
  const site = await fetchConsents();
  if (!site || !isSignedIn()) return;
  await setCurrentVersions(site.current);
  for (const [index, kind] of CONSENT_KINDS.entries()) {
    const decidedMeanwhile =
      acceptedVersion(kind) !== before[index] || waitingOf(employeeId).some((waiting) => waiting.kind === kind);
    if (!decidedMeanwhile) await reconcile(kind, site, employeeId);
  }
}

async function reconcile(kind: ConsentKind, site: SiteConsents, employeeId: string): Promise<void> {
  const onDevice = hasConsent(kind, employeeId);
  const known = site.consents.find((consent) => consent.kind === kind && consent.version === site.current[kind]);
  if (!known) {
    if (onDevice) await recordConsent(kind, true, employeeId);
    return;
  }
  const onSite = consentInForce(known);
  // Accepted on both sides, the one for the AI services is still bound to this employee.
  if (onSite !== onDevice || (onSite && kind === 'ai_services')) await setConsent(kind, onSite, { employeeId });
}
