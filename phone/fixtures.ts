import { test as base, expect } from '@playwright/test';
import { rememberedBy, type Who } from '../journeys/fixtures';
import { type RunningSite, startSite } from '../local-site/server';
import { loadBundle } from './bundle';
import { Phone } from './phone';
import type { Device } from './system/system';

type Fixtures = {
  site: RunningSite;
  /** Starts the app on a new phone. */
  start: (device?: Partial<Device>) => Phone;
  /** The same for somebody who has long been signed in. */
  startAs: (who: Who, device?: Partial<Device>) => Phone;
};

/** Every test has a site of its own, with the sample enterprise as it was. */
export const test = base.extend<Fixtures>({
  // biome-ignore lint/correctness/noEmptyPattern: the test runner reads the names of the fixtures from this pattern
  site: async ({}, use) => {
    const site = await startSite();
    await use(site);
    await site.close();
  },
  start: async ({ site }, use) => {
    const phones: Phone[] = [];
    await use((device) => {
      const phone = new Phone({ origin: site.origin, store: {}, ...device });
      phones.push(phone);
      phone.start(loadBundle());
      return phone;
    });
    for (const phone of phones) phone.end();
    expect(phones.flatMap(({ system }) => system.faults)).toEqual([]);
  },
  startAs: async ({ site, start }, use) => {
    await use((who, device) => {
      const store = rememberedBy(site, site.enterprise.named(who));
      return start({ store, allowed: ['notifications'], ...device });
    });
  },
});
