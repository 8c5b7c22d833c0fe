// Starts the local site: `tsx local-site/main.ts [--app FOLDER]`, on PORT or 4600.
// CONVERSATIONS=500 gives the first person that many more, as after years of use.
import { sampleManyTalks } from './chats/long-samples';
import { PASSWORD } from './company';
import { startSite } from './server';

// Whatever a device sends, the site goes on for the others, with all its data.
process.on('uncaughtException', (error) => console.error(error));

const at = process.argv.indexOf('--app');
const app = at > 0 ? process.argv[at + 1] : undefined;
const port = Number(process.env.PORT ?? 4600);

startSite({ port, app }).then(
  ({ origin, enterprise, talks }) => {
    sampleManyTalks(talks, enterprise, enterprise.people[0]!, Number(process.env.CONVERSATIONS ?? 0));
    const people = enterprise.people.slice(0, 3).map(({ name, email }) => `  ${email}  ${name}`);
    const first = app ? `Velmora is ready: open ${origin} at phone size.` : `The local site answers at ${origin}.`;
    console.log([first, `Sign in as one of these, with the password ${PASSWORD}:`, ...people].join('\n'));
  },
  (error) => {
    console.error(error);
    process.exit(1);
  },
);
