import { startSite } from '../local-site/server';
import { firstRowIn, launchBrowser, notedIn, openDevice } from './device';
import { figure } from './figures';

async function measure() {
  const browser = await launchBrowser();
  const site = await startSite({ app: 'build/browser' });
  const page = await openDevice(browser, site, site.enterprise.people[0]!);
  await page.goto('/chats');
  await firstRowIn(page);
  const { modules, modulesRunByFirstRow } = await notedIn(page);
  figure('modules run before the first row', (100 * modulesRunByFirstRow) / modules, ` % of ${modules}`, {
    atMost: 40,
  });
  await browser.close();
}

void measure().then(() => process.exit(0));
