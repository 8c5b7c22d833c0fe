import Ionicons from '@expo/vector-icons/Ionicons';
import type { FilePreviewDto } from '@/contracts/files';
import { t } from '@/i18n/locale';
import { Button, color } from '@/ui';
import { isVideoFile } from '../media/media';
import { CentredNotice } from './centred-notice';
import { PreviewVideo } from './preview-video';
import { ReloadingPreview } from './reloading-preview';
import { TextPreview } from './text-preview';
import { HtmlPreview } from './web-previews';

export type PreviewBodyProps = {
  preview: FilePreviewDto;
  fileId: string;
  approvalId?: string;
  /** Asks for fresh links; settles when they are there, or can't be had. */
  onReload: () => Promise<unknown>;
  download: { busy: boolean; run: () => unknown };
};

/** The file itself, or why it can't be seen here. */
export function PreviewBody({ preview, fileId, approvalId, onReload, download }: PreviewBodyProps) {
  switch (preview.kind) {
    case 'deleted':
      return (
        <CentredNotice
          icon="file-remove-outline"
          title={t('文件不存在或已被删除')}
          text={t('该文件可能已被删除，或你不再持有它的访问权限。')}
        />
      );
    case 'text':
      return <TextPreview name={preview.name} content={preview.content} />;
    case 'html':
      return <HtmlPreview url={preview.url} name={preview.name} />;
    case 'image':
    case 'pdf':
      return <ReloadingPreview key={preview.kind} preview={preview} fileId={fileId} onReload={onReload} />;
    default:
      // The site plays no attachments of approvals.
      if (!approvalId && isVideoFile(preview.name, preview.mime))
        return <PreviewVideo fileId={fileId} name={preview.name} />;
      return (
        <CentredNotice
          icon="file-question-outline"
          title={t('暂不支持在线预览')}
          text={t('「{name}」需要下载后使用对应软件打开。', { name: preview.name })}
          action={
            <Button
              label={t('下载')}
              loading={download.busy}
              icon={<Ionicons name="download-outline" size={18} color={color.textInverse} />}
              onPress={() => download.run()}
            />
          }
        />
      );
  }
}
