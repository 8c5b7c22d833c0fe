// `npm run dev`: Metro with fast refresh, and the local site that the app under work talks to.
import { providePublicFiles } from './build.mjs';
import { freeSitePort, main, start } from './tools.mjs';

await main(async () => {
  const port = await freeSitePort();
  providePublicFiles();
  const site = start('tsx', ['watch', 'local-site/main.ts'], { env: { PORT: port } });
  const metro = start('expo', ['start', '--web'], {
    env: { VELMORA_HK_ORIGIN: `http://localhost:${port}`, EXPO_UNSTABLE_WEB_MODAL: '1' },
  });
  for (const child of [site, metro]) child.on('exit', () => process.exit());
  process.on('exit', () => {
    for (const child of [site, metro]) child.kill();
  });
});
