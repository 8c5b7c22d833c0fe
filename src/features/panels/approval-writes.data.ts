import { useQueryClient } from '@tanstack/react-query';
import { APPROVAL_ACTION_LABELS, type ApprovalActionInput, type ApprovalInstanceDto } from '@/contracts/approvals';
import { api, pathId } from '@/core/http/client';
import { useOnePressOf } from '@/core/http/use-one-press';
import { writeAndTell } from '@/core/http/write';
import { newActionId } from '@/features/work/action-id';
import { approvalWord } from '@/features/work/approval-word';
import { refreshWork } from '@/features/work/refresh.data';
import { t } from '@/i18n/locale';
import type { OfferedApprovalAction } from './approval-rules';

export const approvalPath = (id: string): string => `/approvals/${pathId(id)}`;

export const approvalDone = (action: OfferedApprovalAction): string =>
  t('已{action}', { action: approvalWord(t(APPROVAL_ACTION_LABELS[action])) });

/** Decides on an approval as it is shown now. */
export function useDecide({ id, revision }: ApprovalInstanceDto) {
  const client = useQueryClient();
  const { running, press } = useOnePressOf<OfferedApprovalAction>();
  const decide = (action: OfferedApprovalAction, comment?: string): Promise<unknown> => {
    const input: ApprovalActionInput = {
      actionId: newActionId(),
      expectedRevision: revision,
      action,
      ...(comment && { comment }),
    };
    // Also after a failure: somebody else may have decided meanwhile.
    return api.post(`${approvalPath(id)}/actions`, input).finally(() => void refreshWork(client));
  };
  const run = (action: OfferedApprovalAction) =>
    press(action, () => writeAndTell(decide(action), { done: approvalDone(action) }));
  return { running, run, decide };
}
