import type { Tell } from '../../words/language';

/** Where things are in the app. What stands in “” is written in the reader's script, as it is there. */
const PLACES: [words: RegExp, chinese: string, english: string][] = [
  [
    /密码|\bpassword\b/i,
    '在“我的”里打开“安全中心”，就能修改密码。',
    'Open **Me**, then **Security**, to change your password.',
  ],
  [/(换|改|转|设置).*语言|\blanguage\b/i, '在“我的”里打开“语言”。', 'Open **Me**, then **Language**.'],
  [
    /头像|照片.*换|退出登录|注销|\b(my|profile) (picture|photo)\b|\b(sign|log) (me )?out\b/i,
    '在“我的”里点最上面自己的名字：可以换头像，也可以退出登录。',
    'Open **Me** and tap your name at the top: there you change your picture or sign out.',
  ],
  [
    /建群|拉群|群聊.*(建|开)|\b(create|start|make|open) .*group\b/i,
    '在“对话”右上角点加号，选“群组对话”。',
    'In **Chats**, tap the plus at the top right and choose **Group chat**.',
  ],
  [
    /打电话|语音通话|\b(start|make) .*call\b/i,
    '打开和同事的对话，点右上角的电话。',
    'Open the chat with your colleague and tap the phone at the top right.',
  ],
  [
    /通知|提醒(偏好|设置)|\bnotifications?\b/i,
    '在“我的”里打开“提醒偏好”。',
    'Open **Me**, then **Reminder preferences**.',
  ],
  [/设置|\bsettings\b/i, '设置都在“我的”里。', 'You find all settings in **Me**.'],
];

const ASKS = /怎么|如何|在哪|哪里|打开|\b(how|where|open|go to|change|switch|log|sign)\b/i;

/** How something is done in the app itself. */
export function howTo(words: string, tell: Tell): string | undefined {
  const place = ASKS.test(words) && PLACES.find(([known]) => known.test(words));
  return place ? tell(place[1], place[2]) : undefined;
}
