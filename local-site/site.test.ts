import { mkdtempSync, writeFileSync } from 'node:fs';
import { connect } from 'node:net';
import { networkInterfaces, tmpdir } from 'node:os';
import { join } from 'node:path';
import { Talks } from './chats/talks';
import { Library } from './files/library';
import { Problem, refuseStale } from './http';
import { InProcessSite } from './in-process';
import { type RunningSite, startSite } from './server';
import type { Site } from './site';
import { inLanguage } from './words/language';

/** A note that anybody may change. */
class Notes {
  note = { revision: 1, text: 'old' };

  constructor({ on }: Site) {
    on('POST /notes/:id', {}, ({ body }) => {
      const { expectedRevision, text } = body as { expectedRevision: number; text: string };
      refuseStale(expectedRevision, this.note);
      this.note = { revision: this.note.revision + 1, text };
      return this.note;
    });
    on('POST /notes/all', {}, () => 'all of them');
  }
}

test('a write counts once, however often it comes, and one that was refused may be tried anew', () => {
  const site = new InProcessSite();
  const { note } = site.of(Notes);
  const [lin, chen] = [site.enterprise.named('lin'), site.enterprise.named('chen')];
  const write = { actionId: 'a', expectedRevision: 1, text: 'new' };

  const refused = () => site.ask(lin, 'POST', '/notes/1', { ...write, expectedRevision: 0 });
  expect(refused).toThrow(new Problem(409, 'REVISION_CONFLICT', '内容已被其他人修改，请查看最新内容后重试'));
  expect(refused).toThrow(expect.objectContaining({ details: { latest: note } }));

  const written = { revision: 2, text: 'new' };
  expect(site.ask(lin, 'POST', '/notes/1', write)).toEqual(written);
  expect(site.ask(lin, 'POST', '/notes/1', write)).toEqual(written);
  expect(() => site.ask(chen, 'POST', '/notes/1', write)).toThrow(Problem);
});

test('an address by name comes before one with a part that may be anything', () => {
  const site = new InProcessSite();
  site.of(Notes);
  expect(site.ask(site.enterprise.named('lin'), 'POST', '/notes/all')).toBe('all of them');
});

test.each([
  ['GB18030', [0xd4, 0xa4, 0xcb, 0xe3, 0x2c, 0x34]],
  ['UTF-16', [0xff, 0xfe, 0x84, 0x98, 0x97, 0x7b, 0x2c, 0, 0x34, 0]],
])('a table that was saved in %s can be read', (_, bytes) => {
  const site = new InProcessSite();
  const { id: ownerId } = site.enterprise.named('lin');
  const { id } = site.of(Library).add({ ownerId, name: '预算.csv', data: Buffer.from(bytes) });
  expect(site.ask(site.enterprise.named('lin'), 'GET', `/files/${id}/preview`)).toMatchObject({ content: '预算,4' });
});

test('an old work chat stays where somebody has put it', () => {
  const site = new InProcessSite();
  const lin = site.enterprise.named('lin');
  const { id } = site.of(Talks).called('年中总结初稿');
  const isListed = () => (site.ask(lin, 'GET', '/conversations') as { id: string }[]).some((one) => one.id === id);
  expect(isListed()).toBe(false);
  for (const [place, given] of [
    ['pin', { pinned: true }],
    ['archive', { archived: true }],
  ] as const) {
    site.ask(lin, 'POST', `/conversations/${id}/${place}`, given);
    expect(isListed()).toBe(true);
  }
});

test('places for uploads are on the host that the device calls', () => {
  const site = new InProcessSite();
  site.of(Library);
  const place = site.ask(site.enterprise.named('lin'), 'POST', '/files/uploads', { name: 'a.pdf', size: 1 });
  expect(place).toMatchObject({ url: expect.stringMatching('^http://site/') });
});

test('all families stand side by side, and their switches can be reached by hand', async () => {
  const site = await startSite();
  const order = (body: object) => fetch(`${site.origin}/__site`, { method: 'POST', body: JSON.stringify(body) });
  await order({ do: 'Talks.knowsWindows', with: [false] });
  expect(site.talks.knowsWindows).toBe(false);
  expect((await fetch(`${site.origin}/chat/%ED`)).status).toBe(404);
  await order({ do: 'suspend', with: ['维护中'] });
  expect(await (await fetch(`${site.origin}/api/v1/conversations`)).json()).toMatchObject({ message: '维护中' });
  expect((await order({ do: 'Nobody.suspend' })).status).toBe(404);
  await site.close();
});

test('only this computer learns what others type, and a phone gets in when the site is opened to it', async () => {
  const [here] = Object.values(networkInterfaces()).flatMap((addresses = []) =>
    addresses.filter(({ family, internal }) => family === 'IPv4' && !internal),
  );
  const asPhone = (site: RunningSite, path: string, init?: RequestInit) =>
    fetch(`${site.origin.replace('localhost', here?.address ?? 'nowhere.invalid')}${path}`, init);
  const [own, open] = [await startSite(), await startSite({ open: true })];
  await expect(asPhone(own, '/api/v1/site')).rejects.toThrow();
  if (here) {
    expect((await asPhone(open, '/api/v1/site')).status).toBe(200);
    expect((await asPhone(open, '/__site', { method: 'POST' })).status).toBe(403);
  }
  const byPage = { method: 'POST', headers: { Origin: 'https://news.example' } };
  expect((await fetch(`${own.origin}/__site`, byPage)).status).toBe(403);
  await Promise.all([own.close(), open.close()]);
});

test.each([
  ['is given up half-way', 'POST /api/v1/files/upload HTTP/1.1\r\nHost: site\r\nContent-Length: 9\r\n\r\nabc'],
  ['asks for no address', 'GET // HTTP/1.1\r\nHost: site\r\n\r\n'],
])('a call that %s ends nothing but itself', async (_, words) => {
  const site = await startSite();
  const { port } = new URL(site.origin);
  const line = connect(Number(port), 'localhost', () => line.write(words, () => setTimeout(() => line.destroy(), 50)));
  await new Promise((closed) => line.once('close', closed));
  expect((await fetch(`${site.origin}/api/v1/site`)).status).toBe(200);
  await site.close();
});

test.each([
  ['zh-Hans', '邮箱或密码错误'],
  ['zh-Hant', '電郵或密碼錯誤'],
  ['en', 'Wrong email or password'],
  [undefined, '邮箱或密码错误'],
])('a refusal is worded for who asks in %s', (asked, wording) => {
  expect(inLanguage(asked, '邮箱或密码错误')).toBe(wording);
});

test("a phone's call learns that this site has none of the newer rooms, also where the site serves the app", async () => {
  const app = mkdtempSync(join(tmpdir(), 'app-'));
  writeFileSync(join(app, 'index.html'), 'the app');
  const site = await startSite({ app });
  const { status } = await fetch(`${site.origin}/rtc/v1/validate`);
  await site.close();
  expect(status).toBe(404);
});

test('a page that was left open at the site is led to where the app is now, and nothing else is', async () => {
  const site = await startSite({ appAt: 'http://localhost:8081' });
  const ask = (accept: string) => fetch(`${site.origin}/chats?a=1`, { headers: { accept }, redirect: 'manual' });
  expect((await ask('text/html')).headers.get('location')).toBe('http://localhost:8081/chats?a=1');
  expect((await ask('*/*')).status).toBe(404);
  await site.close();
});
