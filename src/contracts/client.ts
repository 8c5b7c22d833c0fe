import { z } from 'zod';
import { detail, optionalText } from './detail';
import { listOf } from './list-of';
import { dayKey } from './primitives';

export const NativeClient = z.enum(['ios', 'android']);
export type NativeClient = z.infer<typeof NativeClient>;

export const isNativeClient = (value: unknown): value is NativeClient => NativeClient.safeParse(value).success;

const perPlatform = z.object({ ios: z.string().nullable(), android: z.string().nullable() });

/** The lowest version still allowed, the newest one, where to get it, and a notice shown with the offer. */
export const MobileReleasePolicy = z.object({
  minimum: perPlatform,
  latest: perPlatform,
  storeUrls: perPlatform,
  message: z.string().nullable(),
});
export type MobileReleasePolicy = z.infer<typeof MobileReleasePolicy>;

export const CONSENT_KINDS = ['privacy', 'ai_services'] as const;
export const ConsentKind = z.enum(CONSENT_KINDS);
export type ConsentKind = z.infer<typeof ConsentKind>;

/** The versions in force when the site names none. */
export const CURRENT_CONSENT_VERSIONS: Record<ConsentKind, string> = {
  privacy: '2026-10-08',
  ai_services: '2026-10-08',
};

/** Accepts or withdraws a consent. */
export const SetConsentInput = z.object({
  kind: ConsentKind,
  version: dayKey('协议版本格式不正确'),
  accepted: z.boolean(),
});
export type SetConsentInput = z.infer<typeof SetConsentInput>;

export const ConsentRecord = z.object({
  kind: z.string(),
  version: z.string(),
  acceptedAt: optionalText,
  withdrawnAt: optionalText,
});
export type ConsentRecord = z.infer<typeof ConsentRecord>;

/** What the site knows of the employee's consents; `current` maps each kind to the version now in force. */
export const ConsentsDto = z.object({
  current: detail(z.record(z.string(), z.string())),
  consents: listOf(ConsentRecord),
});
export type ConsentsDto = z.infer<typeof ConsentsDto>;

export function consentInForce({ acceptedAt, withdrawnAt }: ConsentRecord): boolean {
  if (!acceptedAt) return false;
  return !withdrawnAt || Date.parse(acceptedAt) > Date.parse(withdrawnAt);
}

export function hasCurrentConsent({ current, consents }: ConsentsDto, kind: ConsentKind): boolean {
  const version = (current ?? CURRENT_CONSENT_VERSIONS)[kind];
  return consents.some((consent) => consent.kind === kind && consent.version === version && consentInForce(consent));
}
