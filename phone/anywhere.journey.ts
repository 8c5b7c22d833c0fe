import { expect } from '@playwright/test';
import { randomOf } from '../src/core/random.fixture';
import { test } from './fixtures';
import { idleStops } from './hearing';

const { WALK_SECONDS = '10', WALK_SEED = '1' } = process.env;
const PRESSES_A_START = 150;

test('the app goes on and says what it shows, whatever somebody presses', async ({ startAs }) => {
  const seconds = Number(WALK_SECONDS);
  test.setTimeout((seconds + 60) * 1000);
  const random = randomOf(Number(WALK_SEED));
  for (const end = Date.now() + seconds * 1000; Date.now() < end; ) {
    const phone = startAs(random.oneOf(['lin', 'chen', 'wei', 'song']));
    const way: string[] = [];
    while (way.length < PRESSES_A_START && Date.now() < end) {
      way.push(await phone.person.doAnything(random));
      // Whoever was led to another app comes back.
      if (phone.system.state === 'background') phone.system.go('active');
      expect([...phone.system.faults, ...idleStops(phone.views)], way.slice(-8).join(', then ')).toEqual([]);
    }
    phone.end();
  }
});
