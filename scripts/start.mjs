// `npm start`: the local site with its sample enterprise, and the browser version of the app beside it.
import { buildBrowserVersion } from './build.mjs';
import { beginAnewIfAsked, freeSitePort, main, serve, start } from './tools.mjs';

await main(async () => {
  const PORT = await freeSitePort();
  const folder = await buildBrowserVersion();
  beginAnewIfAsked(PORT);
  // The command `tsx` would end it in the middle of saving.
  serve(start('node', ['--import', 'tsx', 'local-site/main.ts', '--keep', '--app', folder], { env: { PORT } }));
});
