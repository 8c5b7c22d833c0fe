import type { MeetingDto } from '@/contracts/meetings';
import { t } from '@/i18n/locale';
import { Input, ModalPage } from '@/ui';
import { useCancelMeeting } from './meeting-writes.data';

type CancelMeetingSheetProps = { meeting: MeetingDto; visible: boolean; onClose: () => void };

/** Asks the host why a meeting is called off. */
export function CancelMeetingSheet({ meeting, visible, onClose }: CancelMeetingSheetProps) {
  const { busy, reason, setReason, cancel } = useCancelMeeting(meeting, onClose);
  return (
    <ModalPage
      visible={visible}
      title={t('取消会议')}
      onClose={busy ? () => {} : onClose}
      confirmLabel={t('确认取消')}
      confirmDisabled={!reason.trim()}
      confirmLoading={busy}
      onConfirm={() => void cancel()}
    >
      <Input
        autoFocus
        multiline
        label={t('取消理由')}
        hint={t('理由会随通知发送给全部参会人')}
        value={reason}
        onChangeText={setReason}
        maxLength={500}
      />
    </ModalPage>
  );
}
