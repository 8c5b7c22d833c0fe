import { setFlagsFromString } from 'node:v8';
import { ServerEvent } from '@/contracts/realtime';
import { SERVER_EVENTS } from '@/contracts/realtime.fixture';
import { figure } from './figures';

const EVENTS = 20_000;
const ROUNDS = 15;

const kinds = {
  'pieces of a streamed reply': [SERVER_EVENTS['run.delta']],
  'new messages': [SERVER_EVENTS['conversation.message.created']],
  'events of every type': Object.values(SERVER_EVENTS),
};

/** The shortest time of several rounds, being the least disturbed one. */
function timeOf(texts: string[], read: (text: string) => unknown): number {
  const times = Array.from({ length: ROUNDS }, () => {
    const from = performance.now();
    for (const text of texts) read(text);
    return performance.now() - from;
  });
  return Math.min(...times);
}

function measure(engine: string) {
  for (const [kind, events] of Object.entries(kinds)) {
    const texts = Array.from({ length: EVENTS }, (_, index) => JSON.stringify(events[index % events.length]));
    const plain = timeOf(texts, JSON.parse);
    const checked = timeOf(texts, (text) => ServerEvent.parse(JSON.parse(text)));
    figure(`${engine}, ${kind}`, EVENTS / checked, ' a millisecond');
    figure(`${engine}, ${kind}, against JSON.parse alone`, checked / plain, ' times', { atMost: 3 });
  }
}

// The phone's engine interprets, the browser's compiles what runs often. Interpreted comes first, because
// what is compiled stays so.
setFlagsFromString('--no-opt');
setFlagsFromString('--no-maglev');
setFlagsFromString('--no-sparkplug');
measure('interpreted');
setFlagsFromString('--sparkplug');
setFlagsFromString('--maglev');
setFlagsFromString('--opt');
measure('compiled');
