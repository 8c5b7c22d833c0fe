// Starts the local site: `tsx local-site/main.ts [--app FOLDER | --app-at ADDRESS] [--keep]`, on PORT or 4600.
// With --keep it goes on with what was made there before, unless NEW=1 has it begin anew.
// HOST=0.0.0.0 opens it to phones and other computers in the same network. Some shells set HOST to something else.
// CONVERSATIONS=500 gives the first person of a site that begins anew that many more, as after years of use.

// First of all, as the samples take their times from the clock as soon as their files are read.
import './own-clock';
import { parseArgs } from 'node:util';
import { sampleManyTalks } from './chats/long-samples';
import { PASSWORD } from './company';
import { keepState } from './kept';
import { Beginnings } from './reminders/beginnings';
import { startSite } from './server';

// Whatever a device sends, the site goes on for the others, with all its data.
process.on('uncaughtException', (error) => console.error(error));

const {
  app,
  'app-at': elsewhere,
  keep,
} = parseArgs({
  options: { app: { type: 'string' }, 'app-at': { type: 'string' }, keep: { type: 'boolean' } },
}).values;
const port = Number(process.env.PORT ?? 4600);

startSite({ port, app, open: process.env.HOST === '0.0.0.0' }).then(
  (site) => {
    const { origin, enterprise, talks } = site;
    site.of(Beginnings);
    sampleManyTalks(talks, enterprise, enterprise.people[0]!, Number(process.env.CONVERSATIONS ?? 0));
    const kept = keep && keepState(site, port, Boolean(process.env.NEW));
    const speaksChinese = Intl.DateTimeFormat().resolvedOptions().locale.startsWith('zh');
    const first = enterprise.people.slice(0, 3);
    const people = (speaksChinese ? first : [enterprise.named('amelia'), ...first]).map(
      ({ name, email }) => `  ${email}  ${name}`,
    );
    const way = elsewhere
      ? `Open ${elsewhere} at phone size as soon as Metro waits there.`
      : app
        ? `Velmora is ready: open ${origin} at phone size.`
        : `The local site answers at ${origin}.`;
    const signIn = `Sign in as one of these, with the password ${PASSWORD}:`;
    console.log([way, kept, signIn, ...people].filter(Boolean).join('\n'));
  },
  (error) => {
    console.error(error);
    process.exit(1);
  },
);
