// `npm start`: the local site with its sample enterprise, and the browser version of the app beside it.
import { buildBrowserVersion } from './build.mjs';
import { freeSitePort, keptFile, main, serve, start } from './tools.mjs';

await main(async () => {
  const PORT = await freeSitePort();
  const folder = await buildBrowserVersion();
  // The command `tsx` would end it in the middle of saving.
  const site = ['--import', 'tsx', 'local-site/main.ts', '--keep', keptFile(PORT), '--app', folder];
  serve(start('node', site, { env: { PORT } }));
});
