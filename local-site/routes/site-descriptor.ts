import type { Site } from '../site';

export function siteRoutes({ on, origin, onPremises, enterprise, controls }: Site) {
  on('GET /site', { open: true }, () => ({
    v: 1,
    deploymentKey: onPremises ? 'example-on-prem' : 'hk',
    kind: onPremises ? 'on_prem' : 'cloud',
    region: 'hk',
    displayName: onPremises ? `${enterprise.name}私有部署` : '香港',
    webUrl: origin,
    apiUrl: origin,
    logoUrl: null,
    status: controls.suspended === null ? 'active' : 'suspended',
    statusMessage: controls.suspended || null,
    features: { rtc: true, accountMail: !onPremises },
    serverTime: new Date().toISOString(),
  }));
}
