import { type ConsentRecord, CURRENT_CONSENT_VERSIONS, SetConsentInput } from '@/contracts/client';
import type { MeetingPrefs } from '@/contracts/preferences';
import { now } from '../moments';
import type { Site } from '../site';

export class Settings {
  /** By employee; who has never chosen has none. */
  readonly meetingPrefs = new Map<string, Partial<MeetingPrefs>>();
  private readonly consents = new Map<string, ConsentRecord[]>();

  constructor({ on, enterprise }: Site) {
    on('GET /settings', {}, ({ me }) => ({
      name: me.name,
      phone: '',
      email: me.email,
      avatarUrl: null,
      assistantName: me.assistantName ?? '',
      addressUserAs: '',
      assistantAvatarUrl: null,
      roleName: null,
      departmentName: me.department,
      positionName: me.position,
      managerName: null,
      enterpriseName: enterprise.name,
      meetingPrefs: this.meetingPrefs.get(me.id) ?? {},
      reminderPrefs: {},
    }));
    on('GET /settings/consents', {}, ({ me }) => ({
      current: CURRENT_CONSENT_VERSIONS,
      consents: this.consents.get(me.id) ?? [],
    }));
    on('POST /settings/consents', { body: SetConsentInput }, ({ me, body }) => {
      const { kind, version, accepted } = body;
      const others = (this.consents.get(me.id) ?? []).filter((one) => one.kind !== kind || one.version !== version);
      const known = this.consents.get(me.id)?.find((one) => one.kind === kind && one.version === version);
      const record = accepted ? { kind, version, acceptedAt: now() } : { ...known, kind, version, withdrawnAt: now() };
      this.consents.set(me.id, [...others, record]);
      return record;
    });
  }
}
