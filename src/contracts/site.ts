import { z } from 'zod';
import { detail, flag, textOrNull } from './detail';

export const SiteKind = z.enum(['cloud', 'on_prem']);
export type SiteKind = z.infer<typeof SiteKind>;

export const SiteRegion = z.enum(['hk', 'cn']);
export type SiteRegion = z.infer<typeof SiteRegion>;

/** What a site says of itself to everyone. Only what the app reads is checked, so that sites may say more. */
export const SiteDescriptor = z.looseObject({
  v: z.literal(1),
  deploymentKey: z.string(),
  kind: SiteKind,
  region: SiteRegion,
  displayName: z.string(),
  webUrl: z.string(),
  apiUrl: z.string(),
  status: z.enum(['active', 'suspended']),
  statusMessage: textOrNull,
  serverTime: detail(z.string()),
  features: z.looseObject({ rtc: flag, accountMail: detail(z.boolean()) }).catch({ rtc: false }),
});
export type SiteDescriptor = z.infer<typeof SiteDescriptor>;
