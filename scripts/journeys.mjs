// `npm run journeys -- chat`: plays the journeys whose file name holds "chat", or all of them.
// `npm run journeys -- phone chat`: the same for those on the phone's own bundle.
import { playJourneys, playOnPhone } from './checks.mjs';
import { forgetShell, main } from './tools.mjs';

forgetShell();
await main(() => {
  const [first, ...rest] = process.argv.slice(2);
  return first === 'phone' ? playOnPhone(rest) : playJourneys(process.argv.slice(2));
});
