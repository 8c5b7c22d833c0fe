import { type QueryClient, useQuery } from '@tanstack/react-query';
import { SkillLibraryDto } from '@/contracts/apps';
import type { MeetingPrefs } from '@/contracts/preferences';
import type { KeptReminderPrefs, PersonalSettings } from '@/contracts/settings';
import { readSettings, settingsKeys, useSettings } from '@/core/account/settings';
import { api } from '@/core/http/client';
import { fetchAnew } from '@/core/query/fetch-anew';
import { sessionKey } from '@/core/session/session';
import { urlPart } from '@/core/url-part';
import { inTurn } from '@/core/write/in-turn';
import { makeSo } from '@/core/write/make-so';
import { holds } from '@/core/write/settle';
import { type Change, saveAtOnce, unsavedChanges, useSaved } from '@/core/write/shown-at-once';
import { postFile } from '@/core/write/upload';
import { writeAndTell } from '@/core/write/write';
import { PERSON_AVATARS_KEY } from '@/features/people/avatars.data';
import { t } from '@/i18n/locale';
import type { ProfileField } from './profile-rules';
import { appNotificationsPatch } from './reminders/preference-choices';

type SettingsChange = Change<PersonalSettings>;

const unsaved = unsavedChanges<PersonalSettings>(settingsKeys.all);

/** The person's settings as they will be once everything is saved. */
export function useOwnSettings(shown?: Parameters<typeof useSettings>[0]) {
  const query = useSettings(shown);
  return { query, settings: useSaved(unsaved, query.data) };
}

const refreshSettings = (client: QueryClient) => void fetchAnew(client, { queryKey: settingsKeys.all, exact: true });

/** Made only when its turn has come. */
type Body = () => object | Promise<object>;

function post(path: string, body: Body, change: SettingsChange): Promise<unknown> {
  const isSo = async () => {
    const now = await readSettings();
    return holds(now, change(now));
  };
  return inTurn('/settings', async () => {
    const input = await body();
    return makeSo(() => api.post(path, input), isSo);
  });
}

const save = (client: QueryClient, path: string, body: Body, change: SettingsChange, done?: string): Promise<boolean> =>
  saveAtOnce(client, unsaved, change, post(path, body, change), { done, failed: t('保存失败') });

/** Answers whether the field is saved. */
export async function saveField(client: QueryClient, field: Partial<Record<ProfileField, string>>): Promise<boolean> {
  const change: SettingsChange = (record) => ({ ...record, ...field });
  const isSaved = await save(client, '/settings', () => field, change, t('已保存'));
  if (isSaved) void fetchAnew(client, { queryKey: sessionKey });
  return isSaved;
}

export function saveMeetingPrefs(client: QueryClient, prefs: Partial<MeetingPrefs>): Promise<boolean> {
  const change: SettingsChange = (record) => ({ ...record, meetingPrefs: { ...record.meetingPrefs, ...prefs } });
  return save(client, '/settings/meeting-prefs', () => prefs, change, t('已保存'));
}

const withReminderPrefs = (record: PersonalSettings, prefs: KeptReminderPrefs): PersonalSettings => ({
  ...record,
  reminderPrefs: { ...record.reminderPrefs, ...prefs },
});

export function saveReminderPrefs(client: QueryClient, prefs: KeptReminderPrefs): Promise<boolean> {
  const change: SettingsChange = (record) => withReminderPrefs(record, prefs);
  return save(client, '/settings/reminder-prefs', () => prefs, change);
}

/** The site takes only the map of all apps, in which another device may have switched one since this one read it. */
export function saveAppNotifications(client: QueryClient, appKey: string, on: boolean): Promise<boolean> {
  const patch = ({ reminderPrefs }: PersonalSettings) => appNotificationsPatch(reminderPrefs, appKey, on);
  const change: SettingsChange = (record) => withReminderPrefs(record, patch(record));
  return save(client, '/settings/reminder-prefs', async () => patch(await readSettings()), change);
}

/** Whose picture it is: the person's own, or that of their assistant. */
export type PictureOwner = 'self' | 'assistant';

export async function uploadPicture(client: QueryClient, owner: PictureOwner, uri: string, name: string) {
  const upload = postFile(uri, `/settings/avatar?target=${owner}&name=${urlPart(name)}`);
  await writeAndTell(upload, { done: t('头像已更新'), failed: t('上传失败') });
  // After a failure, too: perhaps the site has it, and only its answer was lost.
  refreshSettings(client);
  void fetchAnew(client, { queryKey: sessionKey });
  void fetchAnew(client, { queryKey: PERSON_AVATARS_KEY });
}

/** What the enterprise allows with skills. */
export const useSkillPolicy = (enabled: boolean) =>
  useQuery({
    queryKey: ['settings', 'skill-policy'],
    queryFn: async () => (await api.get('/me/skills', () => SkillLibraryDto)).policy,
    staleTime: 300_000,
    enabled,
    meta: { persist: false },
  });
