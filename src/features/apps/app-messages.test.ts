import { runInNewContext } from 'node:vm';
import { deliveryScript, readAppMessage } from './app-messages';

const ignored = { kind: 'ignore' };
const navigate = (to: unknown) => ({ type: 'vl:navigate', to });

test.each<[unknown, object, object]>([
  [{ type: 'vl:ready' }, { kind: 'ready' }, { kind: 'ready' }],
  [{ type: 'vl:close' }, ignored, { kind: 'close' }],
  [{ type: 'vl:title', title: `  ${'长'.repeat(90)}` }, { kind: 'title', title: '长'.repeat(80) }, ignored],
  [{ type: 'vl:title', title: '  ' }, { kind: 'title', title: '' }, ignored],
  [{ type: 'vl:route-changed', path: '/a' }, { kind: 'route', path: '/a' }, ignored],
  [{ type: 'vl:route-changed', path: 'a' }, ignored, ignored],
  [navigate('/projects'), { kind: 'navigate', to: '/projects' }, ignored],
  [navigate('//evil.example'), ignored, ignored],
  [navigate('/\\evil.example'), ignored, ignored],
  [navigate('/\n/evil.example'), ignored, ignored],
  [navigate('https://evil.example'), ignored, ignored],
  [
    navigate({ kind: 'conversation', id: 'a b' }),
    { kind: 'navigate', to: { kind: 'conversation', id: 'a b' } },
    ignored,
  ],
  [navigate({ kind: 'task', id: 't' }), { kind: 'navigate', to: { kind: 'task', id: 't' } }, ignored],
  [navigate({ kind: 'apps' }), { kind: 'navigate', to: { kind: 'web-only' } }, ignored],
  [navigate({ kind: 'task' }), ignored, ignored],
  [null, ignored, ignored],
])('%j on a page and in a drawer', (message, onPage, inDrawer) => {
  const text = JSON.stringify(message);
  expect([readAppMessage(text, 'page'), readAppMessage(text, 'drawer')]).toEqual([onPage, inDrawer]);
});

test.each([
  [
    { message: 'x'.repeat(400), tone: 'error' },
    { kind: 'toast', message: 'x'.repeat(300), tone: 'error' },
  ],
  [
    { message: ' ok ', tone: 'loud' },
    { kind: 'toast', message: ' ok ', tone: 'info' },
  ],
  [{ message: '  ' }, ignored],
])('the toast %j', (toast, request) => {
  expect(readAppMessage(JSON.stringify({ type: 'vl:toast', ...toast }), 'drawer')).toEqual(request);
});

test('a text reaches the page as it is, and a page that takes none does no harm', () => {
  const text = JSON.stringify({ name: '"\\</script>\u2028\u2029\n' });
  const heard: string[] = [];
  const window = { __velmoraNativeBridge: { receive: (one: string) => heard.push(one) } };
  expect(runInNewContext(deliveryScript(text), { window })).toBe(true);
  expect(heard).toEqual([text]);
  expect(deliveryScript(text)).not.toMatch(/[\u2028\u2029]/);
  expect(runInNewContext(deliveryScript(text), { window: {} })).toBe(true);
});
