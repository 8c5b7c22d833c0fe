import { storage } from '@/platform/storage';

type Run = typeof import('./unwritten.data');

/** The app as it starts: whatever the last run had in memory is gone. */
async function start(employeeId: string): Promise<Run['useUnwritten']> {
  let run = {} as Run;
  jest.isolateModules(() => {
    run = require('./unwritten.data');
  });
  await run.restoreUnwritten(employeeId);
  return run.useUnwritten;
}

test('what was said without a line waits for the next starts, but for nobody else', async () => {
  await storage.remove('vl.dictated');
  const frames = Array.from({ length: 300 }, (_, i) => new Int16Array(1600).fill(100 * i - 9000));
  const said = { c1: { shown: '你好，世', certain: '你好，', frames } };
  (await start('lin')).setState(said);
  for (let restart = 0; restart < 2; restart++) expect((await start('lin')).getState()).toEqual(said);
  expect((await start('chen')).getState()).toEqual({});
});
