import { z } from 'zod';
import { ProjectPlanDraftDto } from '@/contracts/spaces';
import { api } from '@/core/http/client';
import { makeSo } from '@/core/write/make-so';
import { useOnePress } from '@/core/write/use-one-press';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { planPath, useWriteToSpace } from './spaces.data';

const Adopted = z.object({ createdTasks: z.number() }).catch({ createdTasks: 0 });

/** Puts a proposed plan into effect. */
export function useAdopt(projectId: string, draftId: string) {
  const writeToSpace = useWriteToSpace(projectId);
  const { busy, press } = useOnePress();
  const adopt = () =>
    press(async () => {
      const path = planPath(projectId, draftId);
      const isAdopted = async () => (await api.get(path, () => ProjectPlanDraftDto)).status === 'adopted';
      const adopted = await writeToSpace(makeSo(() => api.post(`${path}/adopt`), isAdopted));
      if (!adopted) return;
      const { createdTasks } = Adopted.parse(adopted.answer);
      toast(createdTasks ? t('计划已采纳，已创建 {n} 项任务', { n: createdTasks }) : t('计划已采纳'), 'success');
    });
  return { busy, adopt };
}
