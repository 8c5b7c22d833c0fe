import { useOnePress } from '@/core/http/use-one-press';
import { writeAndTell } from '@/core/http/write';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { copyImage, downloadAndShare } from './downloads';

/** Downloads a file at a press. A failure says so by itself; `onDone` comes after a success only. */
export function useFileDownload(id: string, name: string, approvalId?: string) {
  const { busy, press } = useOnePress();
  const run = (onDone?: () => void) =>
    press(async () => {
      const done = await writeAndTell(downloadAndShare(id, name, { approvalId }), { failed: t('下载失败') });
      if (done) onDone?.();
    });
  return { busy, run };
}

export function useCopyImage(id: string, approvalId?: string) {
  const { busy, press } = useOnePress();
  const run = () =>
    press(async () => {
      const copied = await copyImage(id, { approvalId }).then(
        () => true,
        () => false,
      );
      if (copied) toast(t('已复制图片'), 'success');
      else toast(t('复制失败'), 'error');
    });
  return { busy, run };
}
