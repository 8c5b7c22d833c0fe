import { z } from 'zod';
import { detail } from './detail';
import { listOf } from './list-of';
import { repair, trimmedText } from './primitives';

export const MemorySection = z.enum(['preference', 'work', 'personal', 'focus', 'recent']);
export type MemorySection = z.infer<typeof MemorySection>;

/** The sections in the order in which they are shown. */
export const MEMORY_SECTIONS: { key: MemorySection; label: string; hint: string }[] = [
  {
    key: 'preference',
    label: '偏好与指令',
    hint: '希望助理怎么做：语言、语气、格式、默认做法，以及「以后都…」类的明确要求',
  },
  {
    key: 'work',
    label: '工作背景',
    hint: '长期稳定的工作事实：职责、常做的事、常合作的人、常用的系统与专业领域',
  },
  { key: 'personal', label: '个人背景', hint: '与工作相关的个人情况：工作时间习惯、常驻地点、沟通习惯' },
  { key: 'focus', label: '当前关注', hint: '正在推进的项目、优先事项和近期截止日期；90 天未再提及会自动淡出' },
  { key: 'recent', label: '近期动态', hint: '近期发生的事：出差、交接、变动；30 天后自动淡出' },
];

/** Who wrote an item down: the employee by hand, or the assistant from a conversation. */
export const MemorySource = z.enum(['user', 'assistant']);
export type MemorySource = z.infer<typeof MemorySource>;

export const MEMORY_CONTENT_MAX = 200;
export const MEMORY_SECTION_CAP = 20;
export const MEMORY_TOTAL_CAP = 80;

/** Whether the assistant takes new items from conversations, and whether it consults them when it replies. */
export const MemoryPrefs = z.object({ remember: z.boolean(), use: z.boolean() });
export type MemoryPrefs = z.infer<typeof MemoryPrefs>;

export const MEMORY_PREF_DEFAULTS: MemoryPrefs = { remember: true, use: true };

export const MemoryPrefsPatch = MemoryPrefs.partial();
export type MemoryPrefsPatch = z.infer<typeof MemoryPrefsPatch>;

const itemContent = trimmedText(MEMORY_CONTENT_MAX, `不超过 ${MEMORY_CONTENT_MAX} 字`).min(2, '内容太短');

export const MemoryItemInput = z.object({ section: MemorySection, content: itemContent });
export type MemoryItemInput = z.infer<typeof MemoryItemInput>;

export const MemoryItemPatch = MemoryItemInput.partial().refine(
  ({ section, content }) => section !== undefined || content !== undefined,
  '没有要修改的内容',
);
export type MemoryItemPatch = z.infer<typeof MemoryItemPatch>;

export const resolveMemoryPrefs = (stored: unknown): MemoryPrefs => repair(MemoryPrefs, MEMORY_PREF_DEFAULTS, stored);

/** What the assistant remembers about the employee. */
export const MemoryItem = z.object({
  id: z.string(),
  // What a newer site sorts elsewhere still shows, so that it can be read and deleted.
  section: MemorySection.catch('personal'),
  content: z.string(),
  source: MemorySource.catch('assistant'),
  updatedAt: z.string(),
  /** When the item fades by itself. */
  expiresAt: detail(z.string()),
  /** The employee's own words that it was taken from. */
  evidence: detail(z.string()),
});
export type MemoryItem = z.infer<typeof MemoryItem>;

export const PersonalMemory = z.object({
  prefs: z.unknown().default({}).transform(resolveMemoryPrefs),
  items: listOf(MemoryItem),
  /** The longest text that the site takes for an item. */
  caps: z.object({ content: z.number() }).catch({ content: MEMORY_CONTENT_MAX }),
  /** When the assistant last went through the conversations. */
  extractedAt: detail(z.string()),
});
export type PersonalMemory = z.infer<typeof PersonalMemory>;
