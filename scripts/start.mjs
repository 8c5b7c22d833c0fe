// `npm start`: the local site with its sample enterprise, and the browser version of the app beside it.
import { buildBrowserVersion } from './build.mjs';
import { freeSitePort, main, start } from './tools.mjs';

await main(async () => {
  const PORT = await freeSitePort();
  const folder = await buildBrowserVersion();
  const site = start('tsx', ['local-site/main.ts', '--app', folder], { env: { PORT } });
  site.on('exit', (code) => process.exit(code ?? 0));
});
