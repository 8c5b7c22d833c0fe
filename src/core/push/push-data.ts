const KINDS = ['message', 'reminder', 'call'] as const;

/** What a notification is about, and where a tap on it leads. */
export type PushData = {
  /** A path or an address of the site. */
  href: string | null;
  tag: string | null;
  kind: (typeof KINDS)[number] | null;
  conversationId: string | null;
};

/** How the site's tags begin, before the id of what they are about. */
const TAGS: Record<string, PushData['kind']> = { conversation: 'message', reminder: 'reminder', call: 'call' };

/** What a tag is about, as "call:7" of a call. */
export function readTag(tag: string | null): { kind: PushData['kind']; id: string | null } {
  const [, start = '', id = null] = /^(\w+):(.+)$/.exec(tag ?? '') ?? [];
  return { kind: TAGS[start] ?? null, id };
}

const NOTHING: PushData = { href: null, tag: null, kind: null, conversationId: null };

/** On its way through the push service a missing value becomes the text "null". */
const textOf = (value: unknown): string | null =>
  typeof value === 'string' && value !== '' && value !== 'null' ? value : null;

function fieldsOf(source: unknown): Record<string, unknown> {
  if (typeof source === 'string' && source.startsWith('{')) {
    try {
      return fieldsOf(JSON.parse(source));
    } catch {
      return {};
    }
  }
  return typeof source === 'object' && !Array.isArray(source) ? ((source ?? {}) as Record<string, unknown>) : {};
}

function read(source: unknown): PushData {
  const { href, kind, conversationId, ...fields } = fieldsOf(source);
  const tag = textOf(fields.tag);
  const tagged = readTag(tag);
  return {
    href: textOf(href),
    tag,
    kind: KINDS.find((known) => known === kind) ?? tagged.kind,
    conversationId: textOf(conversationId) ?? (tagged.kind === 'message' ? tagged.id : null),
  };
}

/** Reads the first source that leads somewhere; one before it may know better what the notification is about. */
export function pushDataOf(sources: unknown[]): PushData {
  let first: PushData | null = null;
  for (const data of sources.map(read)) {
    const kind = data.kind ?? first?.kind ?? null;
    const conversationId = data.conversationId ?? first?.conversationId ?? null;
    if (data.href) return { ...data, kind, conversationId };
    if (!first && (data.tag || data.kind || data.conversationId)) first = data;
  }
  return first ?? NOTHING;
}
