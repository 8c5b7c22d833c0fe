import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator } from 'react-native';
import { ScreenHeader } from '@/core/links/screen-header';
import { LoadState } from '@/core/query/load-state';
import { t } from '@/i18n/locale';
import { color, Empty, IconButton, Screen, useSheet } from '@/ui';
import { previewSubtitle } from '../file-rules';
import { FileActionSheet } from '../share/file-action-sheet';
import { useFileDownload } from '../share/file-actions.data';
import { useFilePreview } from './preview.data';
import { PreviewBody } from './preview-body';

type FilePreviewScreenProps = {
  id: string;
  /** Shows until the file's record has come. */
  name?: string;
  /** The approval that gives access to the file. */
  approvalId?: string;
};

/** One stored file, over the whole screen. */
export function FilePreviewScreen({ id, name = '', approvalId }: FilePreviewScreenProps) {
  const query = useFilePreview(id, approvalId);
  const preview = query.data;
  const shown = preview && preview.kind !== 'deleted' ? preview : null;
  const shownName = shown?.name ?? name;
  const download = useFileDownload(id, shownName, approvalId);
  const isImage = shown?.kind === 'image' && !/\.svg$/i.test(shownName);
  const actions = useSheet<null>();
  const mayActOn = id !== '' && preview?.kind !== 'deleted';
  return (
    <Screen edges={['top', 'bottom']}>
      <ScreenHeader title={shownName || t('文件')} subtitle={shown && previewSubtitle(shown)}>
        {mayActOn && (!approvalId || isImage) && (
          <IconButton
            label={t('更多操作')}
            disabled={!preview}
            icon={<Ionicons name="ellipsis-horizontal" size={22} color={color.textPrimary} />}
            onPress={() => actions.open(null)}
          />
        )}
        {mayActOn && (
          <IconButton
            label={t('下载')}
            disabled={download.busy || !shownName}
            icon={
              download.busy ? (
                <ActivityIndicator size="small" color={color.brand} />
              ) : (
                <Ionicons name="download-outline" size={22} color={color.textPrimary} />
              )
            }
            onPress={() => download.run()}
          />
        )}
      </ScreenHeader>
      {id === '' ? (
        <Empty title={t('未指定文件')} />
      ) : preview && !query.isError ? (
        <PreviewBody
          preview={preview}
          fileId={id}
          approvalId={approvalId}
          onReload={query.refetch}
          download={download}
        />
      ) : (
        <LoadState query={{ ...query, error: query.isFetching ? null : query.error }} />
      )}
      <FileActionSheet
        key={actions.key}
        inPreview
        fileId={id}
        name={shownName}
        size={shown?.size}
        approvalId={approvalId}
        isImage={isImage}
        visible={actions.visible}
        onClose={actions.close}
      />
    </Screen>
  );
}
