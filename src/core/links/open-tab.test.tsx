import { act } from '@testing-library/react-native';
import { type Href, router, Stack, Tabs } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { openTab } from './navigation';

test.each<[string, string[], () => void]>([
  ['from a tab', [], () => {}],
  ['from a screen above others', ['/form', '/sheet'], () => {}],
  ['from a sheet that closes first', ['/sheet'], () => router.back()],
  ['from a sheet above a form', ['/form', '/sheet'], () => router.back()],
])('%s, the way to another tab leads there, and leaves nothing above it', (_, above, close) => {
  const none = () => null;
  const tabs = { '(tabs)/_layout': () => <Tabs />, '(tabs)/chats': none, '(tabs)/schedule': none };
  const app = renderRouter({ _layout: () => <Stack />, ...tabs, form: none, sheet: none }, { initialUrl: '/chats' });
  for (const path of above) act(() => router.push(path as Href));
  act(() => {
    close();
    openTab('/schedule?view=tasks' as Href);
  });
  expect([app.getPathnameWithParams(), router.canDismiss()]).toEqual(['/schedule?view=tasks', false]);
});
