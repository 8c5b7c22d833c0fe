import { z } from 'zod';
import { useOnePress } from '@/core/write/use-one-press';
import { postOnce } from '@/core/write/write-once';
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
      const adopted = await writeToSpace(postOnce(`${planPath(projectId, draftId)}/adopt`, {}));
      if (!adopted) return;
      const { createdTasks } = Adopted.parse(adopted.answer);
      toast(createdTasks ? t('计划已采纳，已创建 {n} 项任务', { n: createdTasks }) : t('计划已采纳'), 'success');
    });
  return { busy, adopt };
}
