import { z } from 'zod';
import { detail } from '@/contracts/detail';
import { type MeetingTaskDraft, type MinutesContent, MinutesDto } from '@/contracts/meeting-records';
import { api, request } from '@/core/http/client';
import { isUnanswered } from '@/core/http/failures';
import { isSame } from '@/core/is-same';
import { pause } from '@/core/write/insist';
import { makeSo } from '@/core/write/make-so';
import { holds, isUntouched, Overtaken } from '@/core/write/settle';
import { meetingPath } from '@/features/work/meetings/meeting-api';
import { followDrafts, minutesHasContent } from './minutes-rules';

type Drafts = readonly MeetingTaskDraft[];
type Sections = Partial<MinutesContent>;

/** The assistant reads a whole meeting before it answers, and a vendor's transcript is long. */
const LONG_CALL = { timeoutMs: 120_000 };
const LOOKS = 3;
const LOOK_EVERY_MS = 5000;

const minutesPath = (id: string): string => `${meetingPath(id)}/minutes`;

export const readMinutes = async (id: string): Promise<MinutesDto> => api.get(minutesPath(id), () => MinutesDto);

/** What another device has made of the drafts, with what was written here. */
function latestOf(rows: Drafts, known: Drafts, { taskDrafts }: MinutesDto): Drafts {
  // A newer site may have some that this app can't read, and would delete.
  if (taskDrafts === undefined) throw new Overtaken();
  return followDrafts(rows, known, taskDrafts ?? []);
}

/** Has the assistant write, and looks for what it has written when no answer came: the site may have gone on. */
async function written(id: string, what: string, hasCome: (minutes: MinutesDto) => boolean): Promise<void> {
  try {
    await request('POST', `${minutesPath(id)}/${what}`, {}, LONG_CALL);
  } catch (error) {
    for (let look = 0; isUnanswered(error) && look < LOOKS; look++) {
      if (look > 0) await pause(LOOK_EVERY_MS);
      const minutes = await readMinutes(id).catch(() => null);
      if (!minutes) break;
      if (hasCome(minutes)) return;
    }
    throw error;
  }
}

/**
 * What a host does with the minutes of a meeting and the tasks that come of them. The site takes all sections, and all
 * drafts, at once: they are read before, so that none is sent but as it is now.
 */
export const minutesApi = {
  /** "pending" while the vendor itself isn't ready; otherwise the transcript is there and the minutes begin. */
  async fetchTranscript(id: string): Promise<'pending' | 'fetched'> {
    const Answer = z.object({ status: detail(z.string()) }).catch({});
    const answer = await request('POST', `${meetingPath(id)}/transcript/fetch-provider`, {}, LONG_CALL);
    return Answer.parse(answer).status === 'pending' ? 'pending' : 'fetched';
  },

  /** Has the assistant write what takes the place of `shown`. */
  draft: (id: string, shown: MinutesContent) =>
    written(id, 'draft', ({ content }) => minutesHasContent(content) && !isSame(content, shown)),

  /** Saves the sections that were written here in place of those `shown`, and gives the whole. */
  async save(id: string, changes: Sections, shown: Sections): Promise<MinutesContent> {
    const { content: now } = await readMinutes(id);
    if (!isUntouched(shown, now, changes)) throw new Overtaken();
    const content = { ...now, ...changes };
    await makeSo(
      () => api.post(minutesPath(id), { content }),
      async () => holds((await readMinutes(id)).content, changes),
    );
    return content;
  },

  /** Sends the minutes to everybody who took part, as long as they are those that the host has `shown`. */
  publish: (id: string, shown: MinutesContent) =>
    makeSo(
      async () => {
        const { publishedAt, content } = await readMinutes(id);
        if (publishedAt) return;
        if (!isSame(content, shown)) throw new Overtaken();
        await api.post(`${minutesPath(id)}/publish`);
      },
      async () => (await readMinutes(id)).publishedAt !== null,
    ),

  /** Has the assistant find tasks in the minutes, unless others than the `known` ones are there by now. */
  async extractTasks(id: string, known: Drafts): Promise<void> {
    const { taskDrafts } = await readMinutes(id);
    const isNew = (drafts: MinutesDto['taskDrafts']) => Boolean(drafts?.length) && !isSame(drafts, known);
    if (!isNew(taskDrafts)) await written(id, 'task-drafts', (minutes) => isNew(minutes.taskDrafts));
  },

  /** Saves what was made here of the `known` drafts. */
  async saveTasks(id: string, rows: Drafts, known: Drafts): Promise<void> {
    const drafts = latestOf(rows, known, await readMinutes(id));
    await makeSo(
      () => api.put(`${minutesPath(id)}/task-drafts`, { drafts }),
      async () => isSame((await readMinutes(id)).taskDrafts, drafts),
    );
  },

  /** Makes tasks of the drafts, as long as there are none that the host hasn't seen; gives how many there are. */
  async makeTasks(id: string, drafts: Drafts, known: Drafts): Promise<number> {
    const Made = z.object({ created: z.number() }).catch({ created: drafts.length });
    const answer = await makeSo(
      async () => {
        const now = await readMinutes(id);
        if (now.tasksGeneratedAt) return;
        if (!isSame(latestOf(drafts, known, now), drafts)) throw new Overtaken();
        return api.post(`${minutesPath(id)}/tasks/confirm`, { drafts });
      },
      async () => (await readMinutes(id)).tasksGeneratedAt !== null,
    );
    return Made.parse(answer).created;
  },
};
