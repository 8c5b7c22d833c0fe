import { type ConsentRecord, CURRENT_CONSENT_VERSIONS, SetConsentInput } from '@/contracts/client';
import type { Site } from '../site';

export function settingsRoutes({ on }: Site) {
  const consents = new Map<string, ConsentRecord[]>();

  on('GET /settings/consents', {}, ({ me }) => ({
    current: CURRENT_CONSENT_VERSIONS,
    consents: consents.get(me.id) ?? [],
  }));
  on('POST /settings/consents', { body: SetConsentInput }, ({ me, body }) => {
    const { kind, version, accepted } = body;
    const others = (consents.get(me.id) ?? []).filter((one) => one.kind !== kind || one.version !== version);
    const known = consents.get(me.id)?.find((one) => one.kind === kind && one.version === version);
    const now = new Date().toISOString();
    const record = accepted ? { kind, version, acceptedAt: now } : { ...known, kind, version, withdrawnAt: now };
    consents.set(me.id, [...others, record]);
    return record;
  });
}
