import { appPageUrl, appScopeOf, isInsideApp, sentByApp } from './app-address';

const place = { origin: 'https://work.example', locale: 'en', route: null };
const EMBED = 'vl_embed=1&vl_origin=https%3A%2F%2Fwork.example&vl_locale=en';

test.each([
  ['https://hr.example/app', '/leave/12', `https://hr.example/app?${EMBED}&vl_route=%2Fleave%2F12&vl_host=native`],
  [
    'https://hr.example/?vl_locale=fr&a=1#x',
    '',
    `https://hr.example/?vl_locale=en&a=1&vl_embed=1&vl_origin=https%3A%2F%2Fwork.example&vl_host=native#x`,
  ],
  ['ftp://hr.example/', null, null],
  ['/hr/', null, null],
])('the page of %s at %j', (entryUrl, route, address) => {
  expect(appPageUrl(entryUrl, { ...place, route })).toBe(address);
});

test.each([
  ['https://a.example:81/hr', '/hr/'],
  ['https://a.example:81/hr/', '/hr/'],
  ['https://a.example:81/hr/index.php?x=1', '/hr/'],
  ['https://a.example:81', '/'],
])('the scope of %s', (entryUrl, path) => {
  expect(appScopeOf(entryUrl)).toEqual({ origin: 'https://a.example:81', path });
});

test.each([
  ['https://a.example/hr', true, true],
  ['https://a.example/hr/a/b?c', true, true],
  ['https://a.example/hr2/x', false, false],
  ['https://a.example/hr/../other/', false, false],
  ['https://a.example:81/hr/', false, false],
  ['https://a.example.evil.example/hr/', false, false],
  ['javascript:alert(1)', false, false],
  // All that the phone tells of a sender.
  ['https://a.example', false, true],
  ['', false, false],
])('%j lies inside: %s, and may send: %s', (address, isInside, maySend) => {
  const scope = appScopeOf('https://a.example/hr/');
  expect([isInsideApp(address, scope), sentByApp(address, scope)]).toEqual([isInside, maySend]);
});
