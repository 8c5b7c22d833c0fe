import { PolishInput } from '@/contracts/conversations';
import type { Site } from '../site';

/** What people say and would rather not have written. */
const CLUMSY: [RegExp, string][] = [
  [/那个|就是说|嗯+|呃+|其实吧/g, ''],
  [/你看看行不行/g, '请确认是否可行'],
  [/赶紧|快点/g, '尽快'],
  [/弄(一下|好)?/g, '处理$1'],
  [/[，,]\s*[，,]/g, '，'],
  [/[吧啊哈呗]+([，。！？]|$)/g, '$1'],
  [/^[，,\s]+/, ''],
];

export function polishRoutes({ on }: Site) {
  on('POST /conversations/polish', { body: PolishInput }, ({ body }) => {
    const text = CLUMSY.reduce((rest, [clumsy, better]) => rest.replace(clumsy, better), body.text).trim();
    return { text: /[。！？.!?]$/.test(text) ? text : `${text}。` };
  });
}
