import type { MobileReleasePolicy } from '@/contracts/client';
import type { Site } from '../site';

const onAndroid = (value: string | null) => ({ ios: null, android: value });

export function releaseRoutes({ on, controls }: Site) {
  on('GET /mobile/release-policy', { open: true }, (): MobileReleasePolicy => {
    const { minimumVersion, newestVersion } = controls;
    return {
      minimum: onAndroid(minimumVersion),
      latest: onAndroid(newestVersion?.version ?? minimumVersion),
      storeUrls: onAndroid(null),
      message: newestVersion?.notice ?? null,
    };
  });
}
