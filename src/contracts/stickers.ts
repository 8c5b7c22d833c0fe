import type { StickerRef } from './conversations';

/** `meaning` tells what the picture shows, then, after "——", what it stands for. */
export type Sticker = { id: string; label: string; meaning: string };

/** `icon` is the sticker whose picture stands for the pack. */
export type StickerPack = { id: string; name: string; icon: string; stickers: readonly Sticker[] };

export const STICKER_PACKS: readonly StickerPack[] = [
  {
    id: 'axiu',
    name: '阿岫',
    icon: 'hi',
    stickers: [
      { id: 'hi', label: '嗨', meaning: '开心地挥手打招呼——你好、早上好、好久不见' },
      { id: 'hmm', label: '嗯？', meaning: '托着下巴、头顶问号——在想、有点疑惑、没太明白' },
      { id: 'overwhelmed', label: '头大', meaning: '捂着脸、头顶一团乱麻——犯难、压力大、事情太多理不清' },
      { id: 'idea', label: '有了！', meaning: '举起手、头顶亮起灯泡——想到办法了、灵光一闪' },
      { id: 'got-it', label: '收到！', meaning: '举手应答——收到、明白、好的、没问题' },
      { id: 'wow', label: '哇！', meaning: '双手捂嘴、头顶两个感叹号——惊讶、惊喜、太厉害了' },
      { id: 'really', label: '真的吗？', meaning: '歪着头、头顶问号——半信半疑、真的吗、确认一下' },
      { id: 'on-my-way', label: '冲呀', meaning: '迈开步子往前冲——马上去办、出发、加油、开干' },
      { id: 'hehe', label: '嘻嘻', meaning: '眯着眼捂脸偷笑、身边闪着星星——开心、得意、不好意思' },
      { id: 'love', label: '爱你', meaning: '双手捧在胸前、头顶一颗爱心——喜欢、感谢、比心' },
    ],
  },
];

/** The pack that the assistant uses; its tokens may leave the pack out. */
export const ASSISTANT_STICKER_PACK = 'axiu';

/** The types of conversation in which stickers may be sent. */
export const STICKER_CONVERSATION_TYPES: readonly string[] = ['direct', 'group', 'project', 'assistant'];

type FoundSticker = { pack: StickerPack; sticker: Sticker };

export function findSticker(ref: { pack?: unknown; id?: unknown } | null | undefined): FoundSticker | null {
  const pack = STICKER_PACKS.find(({ id }) => id === ref?.pack);
  const sticker = pack?.stickers.find(({ id }) => id === ref?.id);
  return pack && sticker ? { pack, sticker } : null;
}

/** Where the site keeps the picture. */
export const stickerPath = ({ pack, id }: StickerRef): string =>
  `/stickers/${encodeURIComponent(pack)}/${encodeURIComponent(id)}.webp`;

/** The text of a message that is a sticker, for previews and clients without the picture. */
export const stickerFallbackText = ({ label }: Sticker): string => `[表情] ${label}`;

export function stickerFromFallbackText(text: string | null | undefined): FoundSticker | null {
  if (!text?.startsWith('[表情] ')) return null;
  for (const pack of STICKER_PACKS) {
    const sticker = pack.stickers.find((candidate) => stickerFallbackText(candidate) === text);
    if (sticker) return { pack, sticker };
  }
  return null;
}

/** Tells the assistant's model which sticker a user sent. */
export const stickerModelText = (pack: StickerPack, { label, meaning }: Sticker): string =>
  `[表情包「${label}」：${pack.name}${meaning}]`;

// The assistant writes a sticker into its text as a token such as [表情:hi] or ［表情：axiu/hi］.
const TOKEN = /[[［]\s*表情\s*[:：]\s*([A-Za-z0-9_/-]{1,81})\s*[\]］]/g;
const UNFINISHED_TOKEN = /[[［]\s*(?:表\s*(?:情\s*(?:[:：]\s*[A-Za-z0-9_/-]{0,81}\s*)?)?)?$/;

export const stickerToken = ({ pack, id }: StickerRef): string =>
  pack === ASSISTANT_STICKER_PACK ? `[表情:${id}]` : `[表情:${pack}/${id}]`;

function refOfToken(reference: string): StickerRef | null {
  const [first = '', second] = reference.split('/');
  const ref =
    second === undefined
      ? { pack: ASSISTANT_STICKER_PACK, id: first.toLowerCase() }
      : { pack: first, id: second.toLowerCase() };
  return findSticker(ref) && ref;
}

/** Takes the tokens out of a finished reply; its sticker is the first one that exists. */
export function extractStickerToken(text: string): { text: string; sticker: StickerRef | null } {
  const refs = Array.from(text.matchAll(TOKEN), ([, reference = '']) => refOfToken(reference));
  if (!refs.length) return { text, sticker: null };
  const rest = text
    .replace(TOKEN, '')
    .replace(/[ \t]+\n/g, '\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim();
  return { text: rest, sticker: refs.find((ref) => ref !== null) ?? null };
}

/** A reply as it may be shown while it streams: without tokens, and without one still being written. */
export const hideStickerTokens = (text: string): string => text.replace(TOKEN, '').replace(UNFINISHED_TOKEN, '');

/** Tells the assistant's model which stickers there are. */
export function assistantStickerCatalog(): string {
  const stickers = STICKER_PACKS.find(({ id }) => id === ASSISTANT_STICKER_PACK)?.stickers ?? [];
  return stickers.map(({ id, label, meaning }) => `${id}「${label}」${meaning.replace(/^.*?——/, '')}`).join('；');
}
