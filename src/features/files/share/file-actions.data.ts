import { underWay, useUnderWay } from '@/core/write/under-way';
import { writeAndTell } from '@/core/write/write';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import { copyImage, downloadAndShare } from './downloads';

/** A download belongs to its file: it goes on when the screen is left, and a second press can't disturb it. */
export function useFileDownload(id: string, name: string, approvalId?: string) {
  const key = `download:${id}`;
  const busy = useUnderWay(key) !== undefined;
  const download = () => underWay([key], 'download', () => downloadAndShare(id, name, { approvalId }));
  /** Says by itself what went wrong. */
  const run = () => writeAndTell(download(), { failed: t('下载失败') });
  return { busy, download, run };
}

export function useCopyImage(id: string, approvalId?: string) {
  const key = `copy:${id}`;
  const busy = useUnderWay(key) !== undefined;
  const run = () =>
    underWay([key], 'copy', async () => {
      const copied = await copyImage(id, { approvalId }).then(
        () => true,
        () => false,
      );
      if (copied) toast(t('已复制图片'), 'success');
      else toast(t('复制失败'), 'error');
    });
  return { busy, run };
}
