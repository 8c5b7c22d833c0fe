import { create } from 'zustand';
import { type ConsentKind, CURRENT_CONSENT_VERSIONS, type SetConsentInput } from '@/contracts/client';
import { createListeners } from '@/core/listeners';
import { storage } from '@/platform/storage';

const STORAGE_KEY = 'vl.consents';

type Versions = Record<ConsentKind, string>;

/** A decision that the site doesn't know yet. Without an employee it was made before anybody signed in. */
export type WaitingConsent = SetConsentInput & { employeeId?: string };

/** What was accepted on this device, for all sites. */
type ConsentState = {
  privacy?: string | null;
  ai_services?: string | null;
  ai_services_by?: string | null;
  current?: Versions;
  pending?: WaitingConsent[];
};

const useConsentStore = create<{ loaded: boolean; record: ConsentState }>(() => ({ loaded: false, record: {} }));

const record = (): ConsentState => useConsentStore.getState().record;

const withdrawals = createListeners();
/** Calls the listener when somebody takes back their consent to the AI services, here or on another device. */
export const onConsentWithdrawn = withdrawals.add;

async function change(patch: Partial<ConsentState>): Promise<void> {
  const before = record();
  const next = { ...before, ...patch };
  useConsentStore.setState({ record: next });
  if (before.ai_services && !next.ai_services) withdrawals.call();
  await storage.set(STORAGE_KEY, JSON.stringify(next)).catch(() => {});
}

/** Reads what the device remembers; awaited once, before the first screen. */
export async function loadConsents(): Promise<void> {
  let stored: ConsentState | null = null;
  try {
    stored = JSON.parse((await storage.get(STORAGE_KEY)) ?? 'null');
  } catch {
    // Asking again is all that an unreadable record costs.
  }
  useConsentStore.setState({ loaded: true, record: stored ?? {} });
}

export const consentsLoaded = (): boolean => useConsentStore.getState().loaded;

export const currentVersion = (kind: ConsentKind): string => record().current?.[kind] ?? CURRENT_CONSENT_VERSIONS[kind];

/**
 * Takes over the versions in force on the site, together with what this employee decided on them as far as it is known:
 * a new version alone would for a moment ask again whoever has accepted it elsewhere.
 */
export async function adoptConsents(
  { privacy, ai_services }: Versions,
  decided: Record<ConsentKind, boolean | undefined>,
  employeeId: string,
): Promise<void> {
  await change({
    current: { privacy, ai_services },
    ...(decided.privacy !== undefined && { privacy: decided.privacy ? privacy : null }),
    ...(decided.ai_services !== undefined && {
      ai_services: decided.ai_services ? ai_services : null,
      ai_services_by: decided.ai_services ? employeeId : null,
    }),
  });
}

export const acceptedVersion = (kind: ConsentKind): string | null => record()[kind] ?? null;

/** Accepting holds for one version only, and that of the AI services for whoever accepted. */
export function hasConsent(kind: ConsentKind, employeeId?: string | null): boolean {
  if (acceptedVersion(kind) !== currentVersion(kind)) return false;
  const { ai_services_by: by } = record();
  return kind === 'privacy' || !employeeId || !by || by === employeeId;
}

/** Decides on this device. `recordConsent` tells the site, which can't be told yet when nobody is signed in. */
export async function setConsent(
  kind: ConsentKind,
  accepted: boolean,
  { employeeId }: { employeeId?: string } = {},
): Promise<void> {
  const version = currentVersion(kind);
  const patch: Partial<ConsentState> = { [kind]: accepted ? version : null };
  if (kind === 'ai_services') patch.ai_services_by = accepted ? (employeeId ?? record().ai_services_by ?? null) : null;
  if (kind === 'privacy' && accepted && !employeeId) patch.pending = withWaiting({ kind, version, accepted });
  await change(patch);
}

/** The waiting decisions with a new one, which takes the place of the same person's older one. */
export const withWaiting = (decision: WaitingConsent): WaitingConsent[] => [
  ...pendingConsents().filter(({ kind, employeeId }) => kind !== decision.kind || employeeId !== decision.employeeId),
  decision,
];

export const pendingConsents = (): WaitingConsent[] => record().pending ?? [];

export const setPendingConsents = (pending: WaitingConsent[]): Promise<void> => change({ pending });

export function useConsents(employeeId?: string | null): { loaded: boolean; privacy: boolean; aiServices: boolean } {
  return {
    loaded: useConsentStore((state) => state.loaded),
    privacy: useConsentStore(() => hasConsent('privacy')),
    aiServices: useConsentStore(() => hasConsent('ai_services', employeeId)),
  };
}
