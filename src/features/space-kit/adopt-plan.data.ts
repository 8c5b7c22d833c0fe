import { useQueryClient } from '@tanstack/react-query';
import { z } from 'zod';
import { useOnePress } from '@/core/http/use-one-press';
import { writeAndTell } from '@/core/http/write';
import { refreshAfter } from '@/features/work/refresh.data';
import { postOnce } from '@/features/work/write-once';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { invalidateProject, planPath } from './spaces.data';

const Adopted = z.object({ createdTasks: z.number() }).catch({ createdTasks: 0 });

/** Puts a proposed plan into effect. */
export function useAdopt(projectId: string, draftId: string) {
  const client = useQueryClient();
  const { busy, press } = useOnePress();
  const adopt = () =>
    press(async () => {
      const write = postOnce(`${planPath(projectId, draftId)}/adopt`, {});
      const adopted = await writeAndTell(refreshAfter(write, () => invalidateProject(client, projectId)));
      if (!adopted) return;
      const { createdTasks } = Adopted.parse(adopted.answer);
      toast(createdTasks ? t('计划已采纳，已创建 {n} 项任务', { n: createdTasks }) : t('计划已采纳'), 'success');
    });
  return { busy, adopt };
}
