import { Raw } from '../http';
import type { Site } from '../site';

/** Every text in the language that it is asked in. */
const TEXTS = {
  terms: '用户协议',
  privacy: '隐私政策',
  'legal/collection-statement': '个人信息收集声明',
  'legal/ai-services': 'AI 服务说明',
  support: '帮助与支持',
  download: '下载 Velmora',
};
const LANGUAGES = ['zh-Hans', 'zh-Hant', 'en'];

const page = (title: string) => `<!doctype html><html lang="zh"><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><title>${title}</title>
<body style="font:16px/1.6 system-ui;margin:24px"><h1>${title}</h1><p>本地站点的示例页面。</p></body></html>`;

/** The pages that a site and the maker's landing site show in a browser, outside the app. */
export function publicPages({ on }: Site) {
  const show = (path: string, title: string) =>
    on(`GET ${path}`, { page: true, open: 'always' }, () => new Raw('text/html; charset=utf-8', page(title)));

  show('/forgot-password', '重置密码');
  for (const language of LANGUAGES)
    for (const [path, title] of Object.entries(TEXTS)) show(`/${language}/${path}`, title);
  // No other sites than the app knows itself.
  on('GET /servers.json', { page: true, open: 'always' }, () => new Raw('application/json', 'null'));
}
