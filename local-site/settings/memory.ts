import { randomUUID } from 'node:crypto';
import {
  MEMORY_CONTENT_MAX,
  MEMORY_PREF_DEFAULTS,
  MEMORY_SECTION_CAP,
  type MemoryItem,
  MemoryItemInput,
  MemoryItemPatch,
  type MemoryPrefs,
  MemoryPrefsPatch,
} from '@/contracts/memory';
import { notFound, Problem } from '../http';
import { minutesAgo, now, workday } from '../moments';
import type { Site } from '../site';

const DAY = 24 * 60;

type Sample = Pick<MemoryItem, 'section' | 'content'> & Partial<MemoryItem>;

/** What Lin's assistant has learned. */
const SAMPLES: Sample[] = [
  { section: 'preference', content: '周报先写结论，再写数据，每条不超过两行', source: 'user' },
  {
    section: 'preference',
    content: '给海外同事的邮件用英文写，并附中文对照',
    evidence: '以后发给 Amelia 的邮件都用英文，下面附上中文。',
  },
  { section: 'work', content: '负责新一代办公软件的产品规划，常与研发部陈志远、市场部韦嘉敏合作' },
  {
    section: 'focus',
    content: '正在准备季度产品评审和新品发布会',
    expiresAt: workday(60),
    evidence: '这两周我主要忙评审和发布会。',
  },
];

/** What each person's assistant remembers about them. */
export class Memory {
  private readonly prefs = new Map<string, MemoryPrefs>();
  private readonly lists = new Map<string, MemoryItem[]>();

  constructor({ on, enterprise }: Site) {
    const samples = SAMPLES.map((sample) =>
      this.item({ source: 'assistant', updatedAt: minutesAgo(2 * DAY), ...sample }),
    );
    this.lists.set(enterprise.named('lin').id, samples);

    on('GET /settings/memory', {}, ({ me }) => ({
      prefs: this.prefsOf(me.id),
      items: this.of(me.id),
      caps: { content: MEMORY_CONTENT_MAX },
      extractedAt: this.of(me.id).some(({ source }) => source === 'assistant') ? minutesAgo(DAY) : null,
    }));
    on('PUT /settings/memory/prefs', { body: MemoryPrefsPatch }, ({ me, body }) => {
      this.prefs.set(me.id, { ...this.prefsOf(me.id), ...body });
    });
    on('POST /settings/memory/items', { body: MemoryItemInput }, ({ me, body }) => {
      const items = this.of(me.id);
      if (items.filter(({ section }) => section === body.section).length >= MEMORY_SECTION_CAP)
        throw new Problem(409, 'CONFLICT', '这一类记忆已满，请先删除几条');
      const item = this.item({ ...body, source: 'user' });
      this.lists.set(me.id, [item, ...items]);
      return item;
    });
    on('PATCH /settings/memory/items/:id', { body: MemoryItemPatch }, ({ me, params, body }) => {
      const item = this.of(me.id).find(({ id }) => id === params.id);
      if (!item) throw notFound();
      return Object.assign(item, body, { updatedAt: now() });
    });
    on('DELETE /settings/memory/items/:id', {}, ({ me, params }) => {
      this.lists.set(
        me.id,
        this.of(me.id).filter(({ id }) => id !== params.id),
      );
    });
    on('DELETE /settings/memory/items', {}, ({ me }) => void this.lists.delete(me.id));
  }

  of(employeeId: string): MemoryItem[] {
    return this.lists.get(employeeId) ?? [];
  }

  private prefsOf(employeeId: string): MemoryPrefs {
    return this.prefs.get(employeeId) ?? MEMORY_PREF_DEFAULTS;
  }

  private item(fields: Sample): MemoryItem {
    return { id: randomUUID(), source: 'user', updatedAt: now(), ...fields };
  }
}
