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

/** The sentence as somebody would write it who had said it aloud first. */
export function polish(said: string): string {
  const text = CLUMSY.reduce((rest, [clumsy, better]) => rest.replace(clumsy, better), said).trim();
  const stop = /\p{Script=Han}/u.test(text) ? '。' : '.';
  return /[。！？.!?]$/.test(text) ? text : text + stop;
}
