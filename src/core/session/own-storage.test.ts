import { leaveOwnStorage, ownStorage } from './own-storage';

test('what is still being read when a sign-in ends comes back to nobody', async () => {
  const texts = ownStorage<string>('vl.unsent-texts');
  await texts.takeUp('lin');
  texts.write('x');
  leaveOwnStorage();
  const late = texts.takeUp('lin');
  leaveOwnStorage();
  expect([await late, await texts.takeUp('lin')]).toEqual([null, 'x']);
});
