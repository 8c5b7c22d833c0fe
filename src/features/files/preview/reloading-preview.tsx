import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import type { FilePreviewDto } from '@/contracts/files';
import { pictureKey } from '@/core/pictures/picture-source';
import { useServer } from '@/core/site/site-store';
import { t } from '@/i18n/locale';
import { Button, color, Loading } from '@/ui';
import { CentredNotice } from './centred-notice';
import type { PreviewBodyProps } from './preview-body';
import { PdfPreview } from './web-previews';
import { ZoomableImage } from './zoomable-image';

type Shown = Extract<FilePreviewDto, { kind: 'image' | 'pdf' }>;
type ReloadingPreviewProps = Pick<PreviewBodyProps, 'fileId' | 'onReload'> & { preview: Shown };

/** What is shown through a link. A link may have expired, so that the first failure fetches a fresh one by itself. */
export function ReloadingPreview({ preview, fileId, onReload }: ReloadingPreviewProps) {
  const [state, setState] = useState<'shown' | 'reloading' | 'failed'>('shown');
  const [retried, setRetried] = useState(false);
  const { server } = useServer();

  const reload = async () => {
    setState('reloading');
    await onReload();
    setState('shown');
  };
  const onFail = () => {
    // The old viewer may go on complaining while the fresh link is on its way.
    if (state !== 'shown') return;
    if (retried) return setState('failed');
    setRetried(true);
    void reload();
  };

  const { kind, name } = preview;
  if (state === 'reloading') return <Loading />;
  if (state === 'failed') {
    return (
      <CentredNotice
        title={t(kind === 'pdf' ? 'PDF 预览加载失败' : '图片加载失败')}
        text={t('「{name}」暂时无法在线预览，可重新加载或点击右上角「下载」获取文件。', { name })}
        action={
          <Button
            compact
            variant="secondary"
            label={t('重新加载')}
            icon={<Ionicons name="refresh" size={16} color={color.textPrimary} />}
            onPress={reload}
          />
        }
      />
    );
  }
  if (preview.kind === 'pdf') return <PdfPreview key={preview.url} url={preview.url} name={name} onFail={onFail} />;
  const link = preview.thumbnailUrl || preview.url;
  return (
    <ZoomableImage
      key={link}
      uri={link}
      cacheKey={pictureKey(server, `file:${fileId}`)}
      label={name}
      onError={onFail}
    />
  );
}
