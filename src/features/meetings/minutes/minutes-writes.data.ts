import { useQueryClient } from '@tanstack/react-query';
import type { MinutesContent, MinutesDto } from '@/contracts/meeting-records';
import { isUnanswered } from '@/core/http/failures';
import { fetchAnew } from '@/core/query/fetch-anew';
import { useOnePressOf } from '@/core/write/use-one-press';
import { tellFailure } from '@/core/write/write';
import { meetingKeys } from '@/features/work/cache-keys';
import { meetingApi } from '@/features/work/meetings/meeting-api';
import { meetingQuery } from '@/features/work/meetings/meetings.data';
import { useObjectWrites } from '@/features/work/object-writes.data';
import { t } from '@/i18n/locale';
import { confirmAsync, toast } from '@/ui';
import { minutesQuery, readMinutes, recoverMinutes } from './minutes.data';
import { minutesDraftLanded } from './minutes-rules';

/** Shows new minutes at once, wherever they are on screen, and then as the site has them. */
export function useShowMinutes(id: string): (content: MinutesContent) => void {
  const client = useQueryClient();
  const queryKey = meetingKeys.minutes(id);
  return (content) => {
    client.setQueryData<MinutesDto>(queryKey, (minutes) => minutes && { ...minutes, content });
    void fetchAnew(client, { queryKey });
  };
}

/**
 * Saves the sections that were written here, and gives the whole. The site takes all of them at once, so that the others
 * are said as it has them now: another device may have written there.
 */
export function useSaveMinutes(id: string): (changes: Partial<MinutesContent>) => Promise<MinutesContent> {
  const client = useQueryClient();
  return async (changes) => {
    const { content } = await readMinutes(client, id);
    const written = { ...content, ...changes };
    await meetingApi.saveMinutes(id, written);
    return written;
  };
}

/** Has the assistant write the minutes, and publishes them. */
export function useMinutesWrites(id: string, content: MinutesContent, hasContent: boolean) {
  const client = useQueryClient();
  const showMinutes = useShowMinutes(id);
  const { running: writing, press: write } = useObjectWrites('meeting', id, meetingQuery(id), minutesQuery(id));
  const { running, press } = useOnePressOf<'draft' | 'publish'>();

  const draft = () =>
    press('draft', async () => {
      const isSure =
        !hasContent ||
        (await confirmAsync({
          title: t('生成纪要草稿'),
          message: t('重新生成会覆盖当前的纪要草稿。'),
          confirm: t('确认'),
        }));
      if (!isSure) return;
      try {
        showMinutes(await meetingApi.draftMinutes(id));
      } catch (error) {
        const hasLanded = (minutes: MinutesDto) => minutesDraftLanded(content, minutes);
        const landed = isUnanswered(error) && (await recoverMinutes(client, id, hasLanded));
        if (!landed) return tellFailure(error, t('生成失败'));
      }
      toast(t('已生成纪要草稿'), 'success');
    });

  const publish = () =>
    press('publish', async () => {
      const isSure = await confirmAsync({
        title: t('发布纪要'),
        message: t('发布后全部参会人会收到通知，纪要不能再修改。'),
        confirm: t('发布纪要'),
      });
      if (!isSure) return;
      const words = { done: t('会议纪要已发布'), failed: t('发布失败') };
      await write('publish', () => meetingApi.publishMinutes(id), words);
    });

  return { running: running ?? writing, draft, publish };
}
