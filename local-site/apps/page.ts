import type { Tell } from '../words/language';

/** What there is to see at an address of the apps. */
const CONTENTS: Record<string, [chinese: string, english: string]> = {
  '/claims/128': [
    '差旅费 1,280 元，已通过，三个工作日内到账。',
    'Travel expenses of 1,280 yuan: approved. You will have them within three working days.',
  ],
  '/leave/42': [
    '年假 2 天，下周四至周五。工作已交接给唐佳怡。',
    'Two days of leave, Thursday and Friday next week. 唐佳怡 takes over the work.',
  ],
};

/**
 * What an enterprise's own app shows inside the phone app, or inside its browser version. Folded away it has a button
 * for all that such a page can ask for.
 */
export function appPage(name: string, route: string, tell: Tell): string {
  const content = CONTENTS[route];
  const shown = content ? tell(...content) : tell('现在没有需要你处理的事。', 'There is nothing for you to do here.');
  return `<!doctype html>
<html lang="${tell('zh', 'en')}">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>${name}</title>
<style>
  body { margin: 0; padding: 24px 16px; font: 15px/1.6 system-ui; color: #1a1a1a; background: #fff }
  h1 { margin: 0 0 4px; font-size: 20px }
  p { margin: 0 0 16px; color: #6b6b6b }
  button, a { display: block; box-sizing: border-box; width: 100%; margin: 0 0 10px; padding: 12px; border: 1px solid #ddd;
    border-radius: 8px; background: #fff; color: inherit; font: inherit; text-align: center; text-decoration: none }
  summary { margin: 32px 0 12px; color: #6b6b6b; font-size: 13px }
  button.main { border-color: #0f766e; background: #0f766e; color: #fff }
</style>
<h1 id="greeting">${name}</h1>
<p id="place">${tell('正在确认你的身份…', 'Checking who you are…')}</p>
<p>${shown}</p>
<main id="drawer" hidden>
  <button class="main" id="approve">${tell('同意', 'Approve')}</button>
  <button data-send='{"type":"vl:close"}'>${tell('稍后处理', 'Later')}</button>
</main>
<details id="page" hidden>
  <summary>${tell('给开发者：页面可以请求的操作', 'For developers: what a page can ask for')}</summary>
  <button data-send='{"type":"vl:toast","message":"已保存到草稿","tone":"success"}'>显示提示</button>
  <button data-send='{"type":"vl:title","title":"我的假期"}'>更改标题</button>
  <button data-send='{"type":"vl:route-changed","path":"/leave/new"}'>记住位置</button>
  <button data-send='{"type":"vl:request-token"}'>更新令牌</button>
  <button data-send='{"type":"vl:changed"}'>通知变更</button>
  <button data-send='{"type":"vl:close"}'>关闭</button>
  <button data-send='{"type":"vl:navigate","to":"/projects"}'>打开协同空间</button>
  <button id="photo">上传证明</button>
  <a href="https://example.com/">外部网站</a>
</details>
<script>
  const query = new URLSearchParams(location.search);
  const site = query.get('vl_origin');
  const phone = window.ReactNativeWebView;
  const find = (id) => document.getElementById(id);
  const send = (text) => (phone ? phone.postMessage(text) : parent.postMessage(text, site));
  let token = null;

  function receive(text) {
    const message = JSON.parse(text);
    token = message.token;
    if (message.type === 'vl:token') return void (find('place').textContent = '令牌已更新');
    find('greeting').textContent = '${tell('你好，', 'Hello, ')}' + message.user.name;
    find('place').textContent = message.enterprise.name + ' · ' + (message.route || '${tell('首页', 'Home')}');
    find(message.surface).hidden = false;
  }
  window.__velmoraNativeBridge = { receive };
  addEventListener('message', ({ source, origin, data }) => {
    if (!phone && source === parent && origin === site) receive(data);
  });

  for (const button of document.querySelectorAll('[data-send]')) button.onclick = () => send(button.dataset.send);
  find('approve').onclick = async () => {
    await fetch('approve', { method: 'POST', body: JSON.stringify({ token, route: query.get('vl_route') }) });
    send('{"type":"vl:toast","message":"${tell('已同意', 'Approved')}","tone":"success"}');
    send('{"type":"vl:changed"}');
    send('{"type":"vl:close"}');
  };
  find('photo').onclick = ({ target }) => {
    target.outerHTML = '<input type="file" accept="image/*">';
  };
  send('{"type":"vl:ready"}');
</script>
</html>`;
}
