import { useQueryClient } from '@tanstack/react-query';
import { z } from 'zod';
import { api } from '@/core/http/client';
import { useOnePress } from '@/core/http/use-one-press';
import { writeAndTell } from '@/core/http/write';
import { refreshAfter } from '@/features/work/refusals';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { invalidateProject, planPath } from './spaces.data';

const Adopted = z.object({ createdTasks: z.number() });

/** Puts a proposed plan into effect. */
export function useAdopt(projectId: string, draftId: string) {
  const client = useQueryClient();
  const { busy, press } = useOnePress();
  const adopt = () =>
    press(async () => {
      const write = api.post(`${planPath(projectId, draftId)}/adopt`, {});
      const adopted = await writeAndTell(refreshAfter(write, () => invalidateProject(client, projectId)));
      if (!adopted) return;
      const { createdTasks } = Adopted.parse(adopted.answer);
      toast(t('计划已采纳，已创建 {n} 项任务', { n: createdTasks }), 'success');
    });
  return { busy, adopt };
}
