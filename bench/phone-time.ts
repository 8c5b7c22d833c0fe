import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';

// The phone's engine interprets.
for (const compiler of ['opt', 'maglev', 'sparkplug']) setFlagsFromString(`--no-${compiler}`);
setFlagsFromString('--expose-gc');
const collectGarbage = runInNewContext('gc') as () => void;

/** Begins to count the processor's time, which other work on the machine hardly lengthens. */
export function startClock(): () => number {
  collectGarbage();
  const from = process.cpuUsage();
  return () => {
    const { user, system } = process.cpuUsage(from);
    return (user + system) / 1000;
  };
}

/** The milliseconds for work that stays the same, of the kind that drawing rows is. */
export function steadyWork(): number {
  const clock = startClock();
  for (let round = 0; round < 60; round++) {
    const rows = Array.from({ length: 2000 }, (_, id) => ({ id, name: `row ${id}`, props: { height: id % 72 } }));
    const byName = new Map(rows.map((row) => [row.name, { ...row, props: { ...row.props, round } }]));
    [...byName.values()].filter(({ props }) => props.height > 9).sort((a, b) => a.name.length - b.name.length);
  }
  return clock();
}
