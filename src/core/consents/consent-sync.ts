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
  adoptConsents,
  currentVersion,
  hasConsent,
  pendingConsents,
  setPendingConsents,
  type WaitingConsent,
  withWaiting,
} from './consents';

const CONSENTS_PATH = '/settings/consents';

const byKind = <Value>(read: (kind: ConsentKind) => Value): Record<ConsentKind, Value> => ({
  privacy: read('privacy'),
  ai_services: read('ai_services'),
});

type SiteConsents = { current: Record<ConsentKind, string>; consents: ConsentRecord[] };

async function fetchConsents(): Promise<SiteConsents | null> {
  const known = await api.get(CONSENTS_PATH, () => ConsentsDto).catch(() => null);
  return known && { current: { ...CURRENT_CONSENT_VERSIONS, ...known.current }, consents: known.consents };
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

  const before = byKind(acceptedVersion);
  const site = await fetchConsents();
  if (!site || !isSignedIn()) return;
  const isOpen = (kind: ConsentKind) =>
    acceptedVersion(kind) === before[kind] && !waitingOf(employeeId).some((waiting) => waiting.kind === kind);
  const decided = byKind((kind) => (isOpen(kind) ? decisionOn(site, kind) : undefined));
  await adoptConsents(site.current, decided, employeeId);
  for (const kind of CONSENT_KINDS) {
    const isNews = decisionOn(site, kind) === undefined && isOpen(kind) && hasConsent(kind, employeeId);
    if (isNews) await recordConsent(kind, true, employeeId);
  }
}

/** Whether the site knows the version in force as accepted; undefined when it knows no decision on it. */
function decisionOn({ current, consents }: SiteConsents, kind: ConsentKind): boolean | undefined {
  const known = consents.find((consent) => consent.kind === kind && consent.version === current[kind]);
  return known && consentInForce(known);
}
