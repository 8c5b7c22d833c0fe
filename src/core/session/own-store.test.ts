import { queryClient } from '@/core/query/query-client';
import { BAKED_SERVERS, getServer, setServer } from '@/core/site/site-store';
import { ownStore } from './own-store';
import { sessionKey, signOut } from './session';

const store = ownStore<Record<string, string>>('vl.results', {});

/** Lets the device answer, too. */
async function signIn(employeeId: string) {
  queryClient.setQueryData(sessionKey, { employeeId });
  await new Promise((done) => setTimeout(done, 10));
}

test('a store has its person back with them, also what came before the device had answered, and nobody else', async () => {
  const signedIn = signIn('lin');
  store.setState({ begun: 'early' });
  await signedIn;
  await signOut();
  expect(store.getState()).toEqual({});
  store.setState({ late: 'answer' });
  await signIn('lin');
  expect(store.getState()).toEqual({ begun: 'early' });

  // The same id is somebody else on another site.
  await signOut();
  await setServer(BAKED_SERVERS.find(({ id }) => id !== getServer().id)!);
  await signIn('lin');
  expect(store.getState()).toEqual({});
});
