import { act, renderHook } from '@testing-library/react-native';
import { getSocket, resetSocket } from './socket';
import { useServerEvents, useSocketReconnect } from './socket-hooks';

/** What the site's socket tells the app, without a site. */
const hear = (name: string, payload?: unknown) =>
  act(() => {
    for (const listener of getSocket().listeners(name)) listener(payload);
  });

test('the handlers of the latest render hear every event and connect, also after a change of site', () => {
  const heard: string[] = [];
  const { rerender, unmount } = renderHook(
    ({ screen }: { screen: string }) => {
      useServerEvents((event) => heard.push(`${screen}: ${event.type}`));
      useSocketReconnect(() => heard.push(`${screen}: connected`));
    },
    { initialProps: { screen: 'first' } },
  );
  hear('event', { type: 'session.revoked' });
  rerender({ screen: 'second' });
  hear('event', { type: 'session.revoked' });
  resetSocket();
  hear('connect');
  unmount();
  hear('connect');
  expect(heard).toEqual(['first: session.revoked', 'second: session.revoked', 'second: connected']);
});
