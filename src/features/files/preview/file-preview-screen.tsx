import Ionicons from '@expo/vector-icons/Ionicons';
import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { LoadState } from '@/core/query/load-state';
import { t } from '@/i18n/locale';
import { color, Empty, IconButton, Screen, space, Text, useSheet } from '@/ui';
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
      <PreviewHeader title={shownName || t('文件')} subtitle={shown && previewSubtitle(shown)}>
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
      </PreviewHeader>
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
        <LoadState query={{ ...query, isError: query.isError && !query.isFetching }} />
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

type PreviewHeaderProps = { title: string; subtitle: string | null; children: ReactNode };

function PreviewHeader({ title, subtitle, children }: PreviewHeaderProps) {
  const leave = () => (router.canGoBack() ? router.back() : router.replace('/'));
  return (
    <View style={styles.header}>
      <IconButton
        label={t('返回')}
        icon={<Ionicons name="arrow-back" size={22} color={color.textPrimary} />}
        onPress={leave}
      />
      <View style={styles.titles}>
        <Text variant="navTitle" role="heading" numberOfLines={1}>
          {title}
        </Text>
        {subtitle ? (
          <Text variant="label" tone="tertiary" numberOfLines={2}>
            {subtitle}
          </Text>
        ) : null}
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 56,
    paddingHorizontal: space.xs,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: color.divider,
  },
  titles: { flex: 1, minWidth: 0, paddingVertical: space.xs },
});
