import { z } from 'zod';
import { type ConsentRecord, CURRENT_CONSENT_VERSIONS, SetConsentInput } from '@/contracts/client';
import { MeetingPrefs, REMINDER_PREF_DEFAULTS, ReminderPrefs } from '@/contracts/preferences';
import type { Person } from '../enterprise';
import { now } from '../moments';
import { People } from '../people/people';
import type { Site } from '../site';

const FieldsInput = z.object({
  name: z.string().trim().min(1).max(30).optional(),
  phone: z.string().max(30).optional(),
  assistantName: z.string().trim().min(1).max(20).optional(),
  addressUserAs: z.string().max(20).optional(),
});

/** What each person has set for themselves; who has never chosen has nothing here. */
export class Settings {
  readonly meetingPrefs = new Map<string, Partial<MeetingPrefs>>();
  readonly reminderPrefs = new Map<string, Partial<ReminderPrefs>>();
  private readonly more = new Map<string, { phone?: string; addressUserAs?: string }>();
  private readonly consents = new Map<string, ConsentRecord[]>();

  constructor(private readonly site: Site) {
    const { on } = site;
    on('GET /settings', {}, ({ me, origin }) => this.of(me, origin));
    on('POST /settings', { body: FieldsInput }, ({ me, body, origin }) => {
      const { name = me.name, assistantName = me.assistantName, ...more } = body;
      Object.assign(me, { name, assistantName });
      this.more.set(me.id, { ...this.more.get(me.id), ...more });
      return this.of(me, origin);
    });
    on('POST /settings/meeting-prefs', { body: MeetingPrefs.partial() }, ({ me, body }) => {
      this.meetingPrefs.set(me.id, { ...this.meetingPrefs.get(me.id), ...body });
    });
    on('POST /settings/reminder-prefs', { body: ReminderPrefs.partial() }, ({ me, body }) => {
      this.reminderPrefs.set(me.id, { ...this.reminderPrefs.get(me.id), ...body });
    });
    on('GET /me/skills', {}, () => ({
      items: [],
      policy: { personalSkills: 'allow', memberSubmissions: 'allow' },
      max: 20,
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

  private of(me: Person, origin: string) {
    const { enterprise } = this.site;
    const pictures = this.site.of(People);
    return {
      name: me.name,
      phone: '',
      email: me.email,
      avatarUrl: pictures.addressOf(me.avatarFileId, origin),
      assistantName: me.assistantName ?? '我的助理',
      addressUserAs: '',
      assistantAvatarUrl: pictures.addressOf(me.assistantAvatarFileId, origin),
      roleName: '成员',
      departmentName: me.department,
      positionName: me.position,
      managerName: enterprise.headOf(me)?.name ?? null,
      enterpriseName: enterprise.name,
      meetingPrefs: this.meetingPrefs.get(me.id) ?? {},
      reminderPrefs: { ...REMINDER_PREF_DEFAULTS, ...this.reminderPrefs.get(me.id) },
      ...this.more.get(me.id),
    };
  }
}
