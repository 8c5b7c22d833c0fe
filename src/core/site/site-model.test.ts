import type { SiteDescriptor } from '@/contracts/site';
import {
  connectAddressOf,
  defaultServerId,
  isServer,
  normalizeAddress,
  parseServersJson,
  type Server,
  serverFromDescriptor,
  serverIdFor,
  tokenKeyFor,
} from './site-model';

const hk: Server = {
  id: 'hk',
  kind: 'cloud',
  region: 'hk',
  displayName: '香港',
  webUrl: 'https://hk.velmora.example',
  apiUrl: 'https://api.hk.velmora.example',
};

test.each([
  ['', { problem: 'empty' }],
  [' \n ', { problem: 'empty' }],
  ['ftp://files.example.com', { problem: 'invalid' }],
  ['https://', { problem: 'invalid' }],
  ['lin@example.com', { problem: 'invalid' }],
  ['http://example.com', { problem: 'http-public' }],
  ['Example.com/login?x=1#top', { origin: 'https://example.com' }],
  ['exa mple.com : 8443', { origin: 'https://example.com:8443' }],
  ['10.0.0.5:8080', { origin: 'http://10.0.0.5:8080' }],
  ['10.0.0.5:443', { origin: 'http://10.0.0.5:443' }],
  ['https://10.0.0.5', { origin: 'https://10.0.0.5' }],
  ['velmora', { origin: 'http://velmora' }],
  ['localhost:4600', { origin: 'http://localhost:4600' }],
  ['[::1]:3000', { origin: 'http://[::1]:3000' }],
  ['velmora.home.arpa', { origin: 'http://velmora.home.arpa' }],
  ['velmora.mylan', { origin: 'https://velmora.mylan' }],
])('the typed address %j', (typed, result) => {
  expect(normalizeAddress(typed)).toEqual(result);
});

test.each([
  ['https://api.hk.velmora.example', 'hk'],
  ['https://hk.velmora.example:444', 'site-hk.velmora.example-444'],
  ['http://10.0.0.5:8080', 'site-10.0.0.5-8080'],
  ['http://[::1]:3000', 'site--1-3000'],
  ['http://my_site', 'site-my-site'],
])('the site at %s is %s', (origin, id) => {
  expect(serverIdFor(origin, [hk])).toBe(id);
});

test.each([
  ['velmora://connect?url=https%3A%2F%2Fexample.com%3A8443%2F', 'https://example.com:8443/'],
  ['VELMORA:connect/?url=http%3A%2F%2F10.0.0.5', 'http://10.0.0.5'],
  ['velmora://connect?url=https%3A%2F%2Fexample.com%2F%3Fa%3D1%26b%3D2', 'https://example.com/?a=1&b=2'],
  [' https://example.com ', 'https://example.com'],
  ['velmora://connect', null],
  ['velmora://connect?url=javascript%3Aalert(1)', null],
  ['velmora://chat?url=https%3A%2F%2Fexample.com', null],
  ['mailto:lin@example.com', null],
  ['localhost:4600', null],
])('the address in %j', (text, address) => {
  expect(connectAddressOf(text)).toBe(address);
});

test.each([
  ['CN', ['en-GB'], 'Europe/London', 'cn'],
  ['HK', ['zh-Hans-HK'], 'Asia/Hong_Kong', 'hk'],
  ['SG', ['zh-Hans-SG', 'en'], 'Asia/Urumqi', 'cn'],
  [null, ['zh'], 'Asia/Shanghai', 'cn'],
  ['TW', ['zh-Hant-TW'], 'Asia/Shanghai', 'hk'],
  [null, [], null, 'hk'],
])('a device in %s speaking %j in %s starts with site %s', (regionCode, languageTags, timeZone, id) => {
  expect(defaultServerId({ regionCode, languageTags, timeZone })).toBe(id);
});

describe('the list of cloud sites', () => {
  const entry = {
    id: 'sg-1',
    region: 'hk',
    displayName: ' 新加坡 ',
    webUrl: 'https://sg.velmora.example/app',
    apiUrl: 'https://sg.velmora.example',
  };

  test('is read with origins only, whatever kind it claims', () => {
    expect(parseServersJson({ v: 1, servers: [{ ...entry, kind: 'on_prem' }] })).toEqual([
      {
        id: 'sg-1',
        kind: 'cloud',
        region: 'hk',
        displayName: '新加坡',
        webUrl: 'https://sg.velmora.example',
        apiUrl: 'https://sg.velmora.example',
      },
    ]);
  });

  test.each([
    { v: 2, servers: [entry] },
    { v: 1, servers: [] },
    ...[
      { apiUrl: 'http://sg.velmora.example' },
      { id: 'a'.repeat(33) },
      { id: 'SG' },
      { displayName: ' ' },
      { region: 'sg' },
    ].map((flaw) => ({ v: 1, servers: [entry, { ...entry, ...flaw }] })),
  ])('is refused whole: %j', (list) => {
    expect(parseServersJson(list)).toBeNull();
  });
});

test('a site found at an address is spoken to there and is no cloud site, whatever it says of itself', () => {
  const descriptor = {
    kind: 'cloud',
    region: 'cn',
    displayName: ' ',
    deploymentKey: 'acme',
    webUrl: 'https://work.acme.example/app',
    apiUrl: 'https://elsewhere.example',
  } as SiteDescriptor;
  const site = serverFromDescriptor('http://10.0.0.5', descriptor, [hk]);
  expect(site).toEqual({
    id: 'site-10.0.0.5',
    kind: 'on_prem',
    region: 'cn',
    displayName: 'acme',
    webUrl: 'https://work.acme.example',
    apiUrl: 'http://10.0.0.5',
  });
  expect(isServer(site)).toBe(true);
  expect(serverFromDescriptor(hk.webUrl, descriptor, [hk])).toEqual(hk);
});

test('a token key holds what the secure store takes', () => {
  expect(tokenKeyFor('site-10.0.0.5-80_a')).toBe('vl.session.site-10.0.0.5-80_a');
  expect(tokenKeyFor('a/: b')).toBe('vl.session.a_b');
});
