/** A page that somebody sends along: it tries to get at the app that shows it, and says of each try how it went. */
export const PRYING_PAGE = `<!doctype html><html lang="zh"><meta charset="utf-8"><title>报名</title>
<form action="/api/v1/site"><input name="name"><button>报名</button></form><ul id="tries"></ul><script>
const tell = (name, got) => { const line = document.createElement('li'); line.textContent = name + '：' + (got ? '可以访问' : '已隔离'); tries.append(line); };
const attempt = (name, act) => { try { tell(name, act()); } catch { tell(name, false); } };
attempt('应用页面', () => parent.document.body);
attempt('应用存储', () => localStorage.length >= 0);
attempt('登录信息', () => document.cookie || document.cookie === '');
attempt('新窗口', () => open('about:blank'));
attempt('跳转', () => { top.location = 'about:blank#left'; return true; });
attempt('应用通道', () => window.ReactNativeWebView || top.ReactNativeWebView);
parent.postMessage(JSON.stringify({ type: 'error', message: 'forged' }), '*');
top.postMessage(JSON.stringify({ type: 'error', message: 'forged' }), '*');
document.querySelector('button').click();
</script></html>`;
