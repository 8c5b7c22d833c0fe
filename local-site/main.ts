// Starts the local site: `tsx local-site/main.ts [--app FOLDER | --app-at ADDRESS] [--keep]`, on PORT or 4600.
// With --keep it goes on with what was made there before.
// HOST=0.0.0.0 opens it to phones and other computers in the same network. Some shells set HOST to something else.
// CONVERSATIONS=500 gives the first person of a site that begins anew that many more, as after years of use.

// First of all, as the samples take their times from the clock as soon as their files are read.
import './own-clock';
import { parseArgs } from 'node:util';
import { sampleManyTalks } from './chats/long-samples';
import { PASSWORD, worksInEnglish } from './company';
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

startSite({ port, app, appAt: elsewhere, open: process.env.HOST === '0.0.0.0' }).then(
  (site) => {
    const { origin, enterprise, talks } = site;
    site.of(Beginnings);
    sampleManyTalks(talks, enterprise, enterprise.people[0]!, Number(process.env.CONVERSATIONS ?? 0));
    const kept = keep && keepState(site, `.local-site/${port}`);
    const speaksChinese = Intl.DateTimeFormat().resolvedOptions().locale.startsWith('zh');
    const others = ['lin', 'chen', 'wei'];
    const people = (speaksChinese ? [...others, 'amelia'] : ['amelia', ...others]).map((key) => {
      const person = enterprise.named(key);
      return `  ${person.email}  ${person.name}${worksInEnglish(person) ? ', who works in English' : ''}`;
    });
    const way = elsewhere
      ? `Open ${elsewhere} at phone size as soon as Metro waits there.`
      : app
        ? `Velmora is ready: open ${origin} at phone size.`
        : `The local site answers at ${origin}.`;
    const signIn = `Sign in as one of these, with the password ${PASSWORD}:`;
    const beside = 'A browser holds one person at a time: a private window takes a second, another browser a third.';
    console.log([way, kept, signIn, ...people, beside].filter(Boolean).join('\n'));
  },
  (error) => {
    console.error(error);
    process.exit(1);
  },
);
