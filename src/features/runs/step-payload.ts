import { z } from 'zod';
import { detail } from '@/contracts/detail';
import { listOf } from '@/contracts/list-of';
import type { RunEventDto } from '@/contracts/runs';

const text = detail(z.string());
const entries = <Entry extends z.ZodType>(entry: Entry) => listOf(entry).catch([]);

const StepPayload = z.object({
  kind: text,
  tool: text,
  sources: entries(z.object({ itemId: text, link: text, title: text })),
  /** What a picture or a video that is being made will be like. */
  media: detail(
    z.object({
      kind: detail(z.enum(['image', 'video'])),
      expectedSeconds: detail(z.number()),
      aspect: text,
      count: detail(z.number()),
      status: text,
    }),
  ),

  // What the desktop worker does.
  local: detail(z.boolean()),
  phase: text,
  files: entries(z.object({ path: z.string() })),
  description: text,
  summary: text,
  argv: entries(z.string()),
  exitCode: detail(z.number()),
  decision: text,
  requestId: text,
  path: text,
});
export type StepPayload = z.infer<typeof StepPayload>;

const NOTHING = StepPayload.parse({});
const known = new WeakMap<object, StepPayload>();

/** What a step carries besides its text. Whatever can't be read counts as absent. */
export function payloadOf({ payload }: Pick<RunEventDto, 'payload'>): StepPayload {
  if (!payload) return NOTHING;
  const read = known.get(payload) ?? StepPayload.parse(payload);
  known.set(payload, read);
  return read;
}
