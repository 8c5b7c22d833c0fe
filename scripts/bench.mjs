// `npm run bench -- events`: takes the measurements whose file name holds "events", or all of them.
import { readdirSync } from 'node:fs';
import { browsers } from './browsers.mjs';
import { forgetShell, main, run } from './tools.mjs';

forgetShell();
await main(async () => {
  const wanted = process.argv.slice(2);
  const files = readdirSync('bench').filter((file) => file.includes('.bench.'));
  const chosen = files.filter((file) => !wanted.length || wanted.some((text) => file.includes(text))).sort();
  if (!chosen.length) throw new Error(`No measurement is called that. There are: ${files.join(', ')}`);
  const missed = [];
  // One after another, so that none disturbs the next.
  for (const file of chosen) {
    console.log(`\n${file.split('.')[0]}`);
    const figures = await run('tsx', [`bench/${file}`], { env: browsers() });
    console.log(figures.trimEnd());
    missed.push(...figures.split('\n').filter((line) => line.startsWith('✗')));
  }
  if (missed.length) throw new Error(`\nMissed aims:\n${missed.join('\n')}`);
});
