import { PASSWORD } from '../company';
import { Raw } from '../http';
import type { Site } from '../site';
import { traditional } from '../words/language';

type Text = { title: string; lines: string[] };

/** The sample enterprise has agreed to nothing, and so has nothing to show. */
const legal = (chinese: string, english: string): [chinese: Text, english: Text] => [
  { title: chinese, lines: [`这里是示例企业的站点，没有自己的${chinese}。正式使用时，这里是你的企业所用服务的文本。`] },
  {
    title: english,
    lines: [
      'This site belongs to a sample enterprise and has no text of its own. Yours will show what applies to you.',
    ],
  },
];

const TEXTS: Record<string, [chinese: Text, english: Text]> = {
  terms: legal('用户协议', 'Terms of Use'),
  privacy: legal('隐私政策', 'Privacy Policy'),
  'legal/collection-statement': legal('个人信息收集声明', 'Personal Information Collection Statement'),
  'legal/ai-services': legal('AI 服务说明', 'About the AI Services'),
  support: [
    {
      title: '帮助与支持',
      lines: [
        '从“对话”里的助理开始：问它今天有什么安排、谁有空、文件在哪里，或者让它约会议、建任务。凡是要保存或者发给别人的，都会先请你确认。',
        '“日程”里是你的会议、日程和任务，“协同”里是你参加的空间。',
        '收不到通知时，先看看手机的系统设置里是否允许这个应用发送通知。',
        '这里是示例企业，没有人工客服。正式使用时，请联系你的企业管理员。',
      ],
    },
    {
      title: 'Help and support',
      lines: [
        'Begin with your assistant in Chats: ask what is planned today, who is free or where a file is, or let it set up a meeting or a task. Whatever is saved or sent to others waits for your word first.',
        'Schedule holds your meetings, entries and tasks; Collaboration holds the spaces that you belong to.',
        "If no notifications arrive, check the phone's own settings first: they may not be allowed there.",
        'This is a sample enterprise, and nobody answers here. In yours, your administrator helps.',
      ],
    },
  ],
  download: [
    { title: '下载 Velmora', lines: ['示例企业的站点不提供安装包。'] },
    { title: 'Download Velmora', lines: ['The site of the sample enterprise has nothing to install.'] },
  ],
};

const page = (
  { title, lines }: Text,
  language: string,
) => `<!doctype html><html lang="${language}"><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><title>${title}</title>
<body style="font:16px/1.6 system-ui;margin:24px"><h1>${title}</h1>${lines.map((line) => `<p>${line}</p>`).join('')}</body></html>`;

/** The pages that a site and the maker's landing site show in a browser, outside the app. */
export function publicPages({ on }: Site) {
  const show = (path: string, write: () => string) =>
    on(`GET ${path}`, { page: true, open: 'always' }, () => new Raw('text/html; charset=utf-8', write()));

  // Its address doesn't say in which language it is asked for.
  const forgotten = {
    title: '重置密码 · Forgotten password',
    lines: [
      `示例企业里每个人的密码都是 ${PASSWORD}。`,
      `Everybody in the sample enterprise has the password ${PASSWORD}.`,
    ],
  };
  show('/forgot-password', () => page(forgotten, 'zh-Hans'));
  for (const [path, [chinese, english]] of Object.entries(TEXTS)) {
    show(`/zh-Hans/${path}`, () => page(chinese, 'zh-Hans'));
    show(`/zh-Hant/${path}`, () => traditional(page(chinese, 'zh-Hant')));
    show(`/en/${path}`, () => page(english, 'en'));
  }
  // No other sites than the app knows itself.
  on('GET /servers.json', { page: true, open: 'always' }, () => new Raw('application/json', 'null'));
}
