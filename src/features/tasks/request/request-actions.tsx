import type { TaskRequestDto } from '@/contracts/tasks';
import { ReasonSheet } from '@/core/form/reason-sheet';
import { StrandedText } from '@/core/form/stranded-text';
import { openTask } from '@/core/links/navigation';
import { ActionButtons, ActionRow } from '@/features/work/card/card-frame';
import { t } from '@/i18n/locale';
import { Button, type ButtonProps, toast, useSheet } from '@/ui';
import { requestPath } from '../tasks.data';
import { isRequestOver, type RequestAction, requestActions, requestToast } from './request-rules';
import { useAnswer } from './request-writes.data';

/** Keys for `t`; what asks for a reason has a text for its field. */
const BUTTONS: Record<RequestAction, { label: string; variant: ButtonProps['variant']; reason?: string }> = {
  accept: { label: '接受', variant: 'primary' },
  feedback: { label: '反馈', variant: 'secondary', reason: '反馈内容（必填）' },
  reject: { label: '拒绝', variant: 'secondary', reason: '拒绝原因（必填）' },
  withdraw: { label: '撤回请求', variant: 'secondary' },
  resend: { label: '重新发送', variant: 'primary' },
};

type RequestActionsProps = {
  request: TaskRequestDto;
  me: string | null | undefined;
  /** Shows the task that came of it; without it, on a page of its own. */
  onOpenTask?: (id: string) => void;
};

/** What the person can answer, and the way to what came of the request. */
export function RequestActions({ request, me, onOpenTask = openTask }: RequestActionsProps) {
  const { running, answer, answerWith } = useAnswer(request);
  const sheet = useSheet<RequestAction>();
  const { taskId } = request;
  const actions = requestActions(request, me);

  const sendWithReason = async (action: RequestAction, reason: string) => {
    await answerWith(action, reason);
    toast(t(requestToast(action)), 'success');
  };

  const asked = sheet.subject && BUTTONS[sheet.subject];
  return (
    <>
      {(actions.length > 0 || taskId) && (
        <ActionRow>
          <ActionButtons
            running={running}
            actions={actions.map((action) => ({
              key: action,
              variant: BUTTONS[action].variant,
              label: t(BUTTONS[action].label),
              onPress: () => (BUTTONS[action].reason ? sheet.open(action) : void answer(action)),
            }))}
          />
          {taskId ? (
            <Button compact variant="secondary" label={t('查看任务')} onPress={() => onOpenTask(taskId)} />
          ) : null}
        </ActionRow>
      )}
      {isRequestOver(request.status) && !running && !sheet.visible && (
        <StrandedText places={`${requestPath(request.id)}/`} record={request} />
      )}
      {sheet.subject && asked?.reason && (
        <ReasonSheet
          key={sheet.key}
          visible={sheet.visible}
          onClose={sheet.close}
          place={`${requestPath(request.id)}/${sheet.subject}`}
          title={t(asked.label)}
          field={{ placeholder: t(asked.reason) }}
          submit={{ label: t('提交') }}
          onSubmit={(reason) => sendWithReason(sheet.subject!, reason)}
        />
      )}
    </>
  );
}
