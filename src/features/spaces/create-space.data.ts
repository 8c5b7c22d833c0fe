import { useQueryClient } from '@tanstack/react-query';
import { useRef } from 'react';
import { z } from 'zod';
import { listOf } from '@/contracts/list-of';
import { ProjectCard, ProjectDetail, type ProjectFormInput } from '@/contracts/spaces';
import { api } from '@/core/http/client';
import { isUnanswered } from '@/core/http/failures';
import { writeAndTell } from '@/core/http/write';
import { fetchAnew } from '@/core/query/fetch-anew';
import { isDatedSince, siteNow } from '@/core/site/site-clock';
import { projectKeys, projectPath } from '@/features/space-kit/spaces.data';
import { t } from '@/i18n/locale';
import { type NewSpaceForm, newProjectBody } from './space-bodies';

const Created = z.object({ id: z.string() });
const Cards = listOf(ProjectCard);

/** A space of this name that was created since; null when there is none. */
async function findCreated({ name }: ProjectFormInput, since: number): Promise<string | null> {
  const cards = Cards.parse(await api.get('/projects?status=active'));
  for (const { id } of cards.filter((card) => card.name === name)) {
    const { createdAt } = ProjectDetail.parse(await api.get(projectPath(id)));
    if (isDatedSince(createdAt, since)) return id;
  }
  return null;
}

/** Creates a space, and gives the way to it. */
export function useCreateSpace() {
  const client = useQueryClient();
  /** What went out without an answer. The site may have carried it out, and would take it for another space again. */
  const unanswered = useRef<{ sent: string; since: number } | null>(null);

  const createOnce = async (body: ProjectFormInput): Promise<string> => {
    const sent = JSON.stringify(body);
    const earlier = unanswered.current?.sent === sent ? unanswered.current : null;
    const found = earlier && (await findCreated(body, earlier.since));
    if (found) return found;
    const since = siteNow();
    try {
      return Created.parse(await api.post('/projects', body)).id;
    } catch (error) {
      if (isUnanswered(error)) unanswered.current = earlier ?? { sent, since };
      throw error;
    }
  };

  return async (form: NewSpaceForm) => {
    const words = { done: t('协同空间已创建'), failed: t('创建失败') };
    const made = await writeAndTell(createOnce(newProjectBody(form)), words);
    if (!made) return null;
    void fetchAnew(client, { queryKey: projectKeys.lists });
    return { kind: 'project' as const, id: made.answer };
  };
}
