import type { TaskDetailDto } from '@/contracts/tasks';
import { ReasonSheet } from '@/core/form/reason-sheet';
import { t } from '@/i18n/locale';
import { toast } from '@/ui';
import type { OfferedAction } from '../task-rules';
import { taskPath } from '../tasks.data';
import { EditSheet } from './edit-sheet';
import { ProgressSheet } from './progress-sheet';
import type { ActionForm } from './task-actions.data';

export type ActionFormProps = {
  task: TaskDetailDto;
  visible: boolean;
  onClose: () => void;
  /** Sends the action, and fails with the site's word. */
  onSubmit: (form: ActionForm) => Promise<unknown>;
};

type ActionSheetProps = ActionFormProps & { offered: OfferedAction };

/** Asks for what an action needs. */
export function ActionSheet({ offered: { action, label, flow }, onSubmit, ...sheet }: ActionSheetProps) {
  const submit = async (form: ActionForm) => {
    await onSubmit(form);
    toast(flow === 'edit' ? t('已保存') : t('已更新'), 'success');
  };
  if (flow === 'edit') return <EditSheet {...sheet} onSubmit={submit} />;
  if (flow === 'progress') return <ProgressSheet {...sheet} onSubmit={submit} />;
  const { task, visible, onClose } = sheet;
  const isCancel = action === 'cancel';
  return (
    <ReasonSheet
      visible={visible}
      onClose={onClose}
      place={`${taskPath(task.id)}/${action}`}
      title={t(label)}
      field={{ label: t('原因'), required: true }}
      submit={{ label: t('确认'), variant: isCancel ? 'dangerSolid' : undefined }}
      cancelLabel={isCancel ? t('返回') : undefined}
      onSubmit={(reason) => submit({ reason })}
    />
  );
}
