// `npm run journeys -- chat`: plays the journeys whose file name holds "chat", or all of them.
import { playJourneys } from './checks.mjs';
import { main } from './tools.mjs';

await main(() => playJourneys(process.argv.slice(2)));
