import { APPROVAL_ACTION_LABELS, type ApprovalInstanceDto } from '@/contracts/approvals';
import { ReasonSheet } from '@/core/form/reason-sheet';
import { StrandedText } from '@/core/form/stranded-text';
import { ActionButtons, ActionRow } from '@/features/work/card/card-frame';
import { t, tOf } from '@/i18n/locale';
import { type ButtonProps, confirmAsync, toast, useSheet } from '@/ui';
import { approvalActions, type OfferedApprovalAction } from './approval-rules';
import { approvalDone, approvalPath, useDecide } from './approval-writes.data';

const VARIANTS: Record<OfferedApprovalAction, ButtonProps['variant']> = {
  urge: 'secondary',
  withdraw: 'secondary',
  reject: 'danger',
  approve: 'primary',
};

type Opinion = 'reject' | 'approve';

/** What the person can do about an approval now. */
export function ApprovalActions({ approval }: { approval: ApprovalInstanceDto }) {
  const { running, decide, decideWith } = useDecide(approval);
  const sheet = useSheet<Opinion>();
  const actions = approvalActions(approval);

  const press = async (action: OfferedApprovalAction) => {
    if (action === 'reject' || (action === 'approve' && approval.requireApprovalComment)) return sheet.open(action);
    if (action !== 'withdraw' || (await mayWithdraw())) await decide(action);
  };
  const submit = async (action: Opinion, comment: string) => {
    await decideWith(action, comment);
    toast(approvalDone(action), 'success');
  };
  return (
    <>
      {actions.length > 0 && (
        <ActionRow>
          <ActionButtons
            running={running}
            actions={actions.map((action) => ({
              key: action,
              variant: VARIANTS[action],
              label: tOf('approval', APPROVAL_ACTION_LABELS[action]),
              onPress: () => void press(action),
            }))}
          />
        </ActionRow>
      )}
      {approval.status !== 'pending' && !running && !sheet.visible && (
        <StrandedText places={`${approvalPath(approval.id)}/`} record={approval} />
      )}
      {sheet.subject && (
        <OpinionSheet
          key={sheet.key}
          place={`${approvalPath(approval.id)}/${sheet.subject}`}
          action={sheet.subject}
          required={sheet.subject === 'approve' || approval.requireRejectReason}
          visible={sheet.visible}
          onClose={sheet.close}
          onSubmit={(comment) => submit(sheet.subject!, comment)}
        />
      )}
    </>
  );
}

const mayWithdraw = (): Promise<boolean> =>
  confirmAsync({
    title: t('撤销申请？'),
    message: t('撤销后本次申请结束，审批人不再处理。'),
    confirm: t('确认'),
    destructive: true,
  });

type OpinionSheetProps = {
  place: string;
  action: Opinion;
  required: boolean;
  visible: boolean;
  onClose: () => void;
  onSubmit: (comment: string) => Promise<unknown>;
};

function OpinionSheet({ action, required, ...sheet }: OpinionSheetProps) {
  const isRefusal = action === 'reject';
  return (
    <ReasonSheet
      {...sheet}
      optional={!required}
      title={isRefusal ? t('拒绝审批') : t('同意审批')}
      field={{ label: isRefusal ? t('拒绝理由') : t('审批意见'), placeholder: t('请输入'), required }}
      submit={isRefusal ? { label: t('确认拒绝'), variant: 'dangerSolid' } : { label: t('确认同意') }}
    />
  );
}
