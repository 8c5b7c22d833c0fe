import type { MobileReleasePolicy } from '@/contracts/client';
import { now } from '../moments';
import type { Site } from '../site';
import { errorRoutes } from './errors';
import { publicPages } from './pages';
import { sessionRoutes } from './session';

const onAndroid = (value: string | null) => ({ ios: null, android: value });

/** What a site tells everybody, and the way in. */
export class Entrance {
  constructor(site: Site) {
    const { on, onPremises, enterprise, controls } = site;
    on('GET /site', { open: 'always' }, ({ origin }) => ({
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
      serverTime: now(),
    }));
    on('GET /mobile/release-policy', { open: 'always' }, (): MobileReleasePolicy => {
      const { minimumVersion } = controls;
      const versions = onAndroid(minimumVersion);
      return { minimum: versions, latest: versions, storeUrls: onAndroid(null), message: null };
    });
    errorRoutes(site);
    sessionRoutes(site);
    publicPages(site);
  }
}
