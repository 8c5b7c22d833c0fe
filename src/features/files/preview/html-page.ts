import { color } from '@/ui/tokens';

const attr = (text: string): string =>
  text.replaceAll('&', '&amp;').replaceAll('"', '&quot;').replaceAll('<', '&lt;').replaceAll('>', '&gt;');

/** A page whose only frame holds somebody else's page, cut off from the app, from its storage and from other sites. */
export const sandboxHtml = (link: string, title: string): string => `<!doctype html><html><head><meta charset="utf-8">
<meta name="viewport" content="width=device-width,initial-scale=1">
<style>html,body{height:100%;margin:0;background:${color.surface}}iframe{display:block;width:100%;height:100%;border:0}</style>
</head><body>
<iframe sandbox="allow-scripts" referrerpolicy="no-referrer" src="${attr(link)}" title="${attr(title)}"></iframe>
</body></html>`;
