// `npm run dev`: Metro with fast refresh, and the local site that the app under work talks to.
import { providePublicFiles } from './build.mjs';
import { beginAnewIfAsked, freeAppPort, freeSitePort, main, serve, start } from './tools.mjs';

await main(async () => {
  const [port, appPort] = await Promise.all([freeSitePort(), freeAppPort()]);
  providePublicFiles();
  const address = `http://localhost:${appPort}`;
  // The site starts again at each saved file, and goes on with what it has.
  beginAnewIfAsked(port);
  const site = start('tsx', ['watch', '--clear-screen=false', 'local-site/main.ts', '--keep', '--app-at', address], {
    env: { PORT: port },
    // The keys are Metro's, Ctrl-C among them.
    stdio: ['ignore', 'inherit', 'inherit'],
  });
  const metro = start('expo', ['start', '--web', '--port', appPort], {
    // It would end where it can't open a browser, as on a machine without a desktop.
    env: { BROWSER: 'none', VELMORA_HK_ORIGIN: `http://localhost:${port}`, EXPO_UNSTABLE_WEB_MODAL: '1' },
  });
  serve(site, metro);
});
