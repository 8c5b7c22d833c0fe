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

/** What waits, by the edges of its frames: there are too many samples to compare each. */
const waitingIn = ({ getState }: Run['useUnwritten']) =>
  Object.entries(getState()).map(([key, one]) => ({
    ...{ ...one, key },
    frames: one?.frames.map((frame) => [frame.length, frame[0], frame.at(-1)]),
  }));

test('what was said without a line waits for the next starts, but for nobody else', async () => {
  localStorage.clear();
  const frames = Array.from({ length: 300 }, (_, i) => new Int16Array(1600).fill(100 * i - 9000));
  const said = { c1: { shown: '你好，世', certain: '你好，', frames } };
  const first = await start('lin');
  first.setState(said);
  for (let restart = 0; restart < 2; restart++) expect(waitingIn(await start('lin'))).toEqual(waitingIn(first));
  expect(waitingIn(await start('chen'))).toEqual([]);
});
