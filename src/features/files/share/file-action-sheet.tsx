import Ionicons from '@expo/vector-icons/Ionicons';
import { type ComponentProps, useState } from 'react';
import { ActivityIndicator } from 'react-native';
import { SheetError } from '@/core/form/sheet-error';
import { useSheetTask } from '@/core/form/sheet-task';
import { openFile } from '@/core/links/navigation';
import { t } from '@/i18n/locale';
import { color, PanelChoice, PanelSheet } from '@/ui';
import { isCopyableImage } from '../file-rules';
import { useCopyImage, useFileDownload } from './file-actions.data';
import { ForwardList } from './forward-list';
import { SendToChatList } from './send-to-chat';

type FileActionSheetProps = {
  fileId: string;
  name: string;
  /** Without it the file can't be sent to a chat. */
  size?: number;
  /** Attachments of an approval stay with it. */
  approvalId?: string;
  /** Left out, the name tells. */
  isImage?: boolean;
  /** The preview has buttons of its own for some of this. */
  inPreview?: boolean;
  visible: boolean;
  onClose: () => void;
};

const TITLES = { actions: undefined, forward: '转发给', send: '发送到对话' };

/** What can be done with a file. Each opening begins anew: see `useSheet`. */
export function FileActionSheet(props: FileActionSheetProps) {
  const { fileId, name, size, visible, onClose } = props;
  const [step, setStep] = useState<keyof typeof TITLES>('actions');
  const title = TITLES[step];
  return (
    <PanelSheet
      visible={visible}
      onClose={onClose}
      title={title && t(title)}
      maxHeight="85%"
      isTall={title !== undefined}
      keyboard="padding"
    >
      {step === 'actions' && <Actions {...props} onStep={setStep} />}
      {step === 'forward' && <ForwardList fileId={fileId} name={name} onDone={onClose} />}
      {step === 'send' && size !== undefined && (
        <SendToChatList files={[{ fileRecordId: fileId, name, size }]} onDone={onClose} />
      )}
    </PanelSheet>
  );
}

function Actions(props: FileActionSheetProps & { onStep: (step: 'forward' | 'send') => void }) {
  const { fileId, name, size, approvalId, isImage = isCopyableImage(name), inPreview = false, onClose, onStep } = props;
  const copy = useCopyImage(fileId, approvalId);
  const { busy, download } = useFileDownload(fileId, name, approvalId);
  const { error, run } = useSheetTask({ failed: t('下载失败'), onClose });
  const closeAnd = (act: () => unknown) => () => {
    onClose();
    act();
  };
  return (
    <>
      {!inPreview && (
        <PanelChoice
          icon={<Icon name="eye-outline" />}
          label={t('预览')}
          onPress={closeAnd(() => openFile(fileId, name, { approvalId }))}
        />
      )}
      {isImage && (
        <PanelChoice
          icon={<Icon name="copy-outline" />}
          label={t('复制')}
          disabled={copy.busy}
          onPress={closeAnd(copy.run)}
        />
      )}
      {!inPreview && (
        <PanelChoice
          icon={busy ? <ActivityIndicator size="small" color={color.brand} /> : <Icon name="download-outline" />}
          label={t('下载')}
          disabled={busy}
          onPress={() =>
            void run(async () => {
              await download();
              return {};
            })
          }
        />
      )}
      {!approvalId && (
        <PanelChoice icon={<Icon name="arrow-redo-outline" />} label={t('转发')} onPress={() => onStep('forward')} />
      )}
      {!approvalId && size !== undefined && (
        <PanelChoice
          icon={<Icon name="chatbubble-ellipses-outline" />}
          label={t('发送到对话')}
          onPress={() => onStep('send')}
        />
      )}
      <SheetError error={error} />
    </>
  );
}

const Icon = ({ name }: { name: ComponentProps<typeof Ionicons>['name'] }) => (
  <Ionicons name={name} size={22} color={color.accentInk} />
);
