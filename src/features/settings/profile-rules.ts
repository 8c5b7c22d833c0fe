import { inOneLine } from '@/ui';

// Every text here is a key for `t`.

/** The longest value of each editable field. */
export const FIELD_MAX = { name: 30, phone: 30, assistantName: 20, addressUserAs: 20 } as const;
export type ProfileField = keyof typeof FIELD_MAX;

const MUST_BE_FILLED: ProfileField[] = ['name', 'assistantName'];

/** What to save of an edited field; null when nothing changed or the field may not be blank. */
export function fieldPatch(
  field: ProfileField,
  typed: string,
  stored: string | null | undefined,
): Partial<Record<ProfileField, string>> | null {
  const mustBeFilled = MUST_BE_FILLED.includes(field);
  const value = mustBeFilled ? typed.trim() : typed;
  if (value === (stored ?? '') || (mustBeFilled && !value)) return null;
  return { [field]: value };
}

/** The line below the user's name. */
export const profileMeta = (profile: { positionName?: string | null; departmentName?: string | null }): string =>
  inOneLine(profile.positionName, profile.departmentName);

/** The first thing wrong with a change of password. */
export function passwordProblem(typed: { current: string; next: string; confirm: string }): string | null {
  const { current, next, confirm } = typed;
  if (!current) return '请输入当前密码';
  if (next.length < 12 || !/[A-Za-z]/.test(next) || !/[0-9]/.test(next)) {
    return '新密码至少 12 位，且需同时包含字母和数字';
  }
  return confirm === next ? null : '两次输入的新密码不一致';
}

export const AVATAR_MAX_BYTES = 10 * 1024 * 1024;

const AVATAR_TYPES: Record<string, string> = { 'image/png': 'png', 'image/jpeg': 'jpg', 'image/webp': 'webp' };

/** The name to upload a picture under; null when the site takes no such picture. */
export function avatarFileName(picture: {
  fileName?: string | null;
  uri?: string | null;
  mimeType?: string | null;
}): string | null {
  const extension = pictureExtension(picture.fileName) ?? pictureExtension(picture.uri);
  const type = extension?.replace('jpeg', 'jpg') ?? AVATAR_TYPES[picture.mimeType ?? ''];
  return type ? `avatar.${type}` : null;
}

const pictureExtension = (name: string | null | undefined): string | undefined =>
  /\.(png|jpe?g|webp)$/i.exec(name?.split('?')[0] ?? '')?.[1]?.toLowerCase();
