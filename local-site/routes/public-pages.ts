import type { Controls } from '../controls';
import { Raw } from '../http';

const TITLES: [RegExp, string][] = [
  [/^\/forgot-password$/, '重置密码'],
  [/^\/(zh-Hans|zh-Hant|en)\/terms$/, '用户协议'],
  [/^\/(zh-Hans|zh-Hant|en)\/privacy$/, '隐私政策'],
  [/^\/(zh-Hans|zh-Hant|en)\/legal\/collection-statement$/, '个人信息收集声明'],
  [/^\/(zh-Hans|zh-Hant|en)\/legal\/ai-services$/, 'AI 服务说明'],
  [/^\/(zh-Hans|zh-Hant|en)\/support$/, '帮助与支持'],
  [/^\/(zh-Hans|zh-Hant|en)\/download$/, '下载 Velmora'],
];

const page = (title: string) => `<!doctype html><html lang="zh"><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><title>${title}</title>
<body style="font:16px/1.6 system-ui;margin:24px"><h1>${title}</h1><p>本地站点的示例页面。</p></body></html>`;

/** The pages that a site and the maker's landing site show in a browser, outside the app. */
export function publicPage(path: string, controls: Controls): Raw | null {
  if (path === '/servers.json') {
    const list = controls.siteList;
    return new Raw('application/json', JSON.stringify(list), list === null ? 404 : 200);
  }
  const title = TITLES.find(([pattern]) => pattern.test(path))?.[1];
  return title ? new Raw('text/html; charset=utf-8', page(title)) : null;
}
