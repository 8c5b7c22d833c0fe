import { resolveVideoLink } from './video-link';

/** A request as the phone plays it: the address that answered is known a step after the headers have come. */
class Request {
  static HEADERS_RECEIVED = 2;
  static last: Request;
  readyState = 0;
  status = 0;
  responseURL = '';
  sent: Record<string, string> = {};
  onreadystatechange = () => {};
  onerror = () => {};
  ontimeout = () => {};
  constructor() {
    Request.last = this;
  }
  open() {}
  send() {}
  setRequestHeader(name: string, value: string) {
    this.sent[name] = value;
  }
  /** Ending a request changes its state, too. */
  abort() {
    this.status = 0;
    this.advance(4);
  }
  advance(readyState: number) {
    this.readyState = readyState;
    this.onreadystatechange();
  }
  answer(status: number, url: string) {
    this.status = status;
    this.advance(2);
    this.responseURL = url;
    this.advance(4);
  }
}

const site = 'https://site.example/api/v1/files/f1/video?u=lin';
const headers = { Authorization: 'Bearer secret' };

beforeAll(() => Object.assign(globalThis, { XMLHttpRequest: Request }));

test.each([
  [
    'where it was led to, without the headers',
    206,
    'https://storage.example/clip?sign=1',
    { uri: 'https://storage.example/clip?sign=1' },
  ],
  ['from the site itself', 206, site, { uri: site, headers }],
  ['from another host of the site', 200, site.replace('site', 'eu.site'), { uri: site, headers }],
])('a video comes %s', async (_, status, url, source) => {
  const link = resolveVideoLink(site, headers);
  Request.last.answer(status, url);
  expect(await link).toEqual(source);
  expect(Request.last.sent.Range).toBe('bytes=0-0');
});

test.each([
  ['ERROR', 404, () => Request.last.answer(404, site)],
  ['INTERNAL', 503, () => Request.last.answer(503, site)],
  ['NETWORK', 0, () => Request.last.ontimeout()],
])('a video that can not be had is refused as %s', async (code, status, end) => {
  const link = resolveVideoLink(site, headers);
  end();
  await expect(link).rejects.toMatchObject({ code, status });
});
