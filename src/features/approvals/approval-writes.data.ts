import { useQueryClient } from '@tanstack/react-query';
import type { ApprovalActionInput, ApprovalInstanceDto } from '@/contracts/approvals';
import { api, pathId } from '@/core/http/client';
import { useOnePressOf } from '@/core/http/use-one-press';
import { writeAndTell } from '@/core/http/write';
import { refreshWork } from '@/features/work/refresh.data';
import { writeOnce } from '@/features/work/write-once';
import { tOf } from '@/i18n/locale';
import type { OfferedApprovalAction } from './approval-rules';

export const approvalPath = (id: string): string => `/approvals/${pathId(id)}`;

const DONE: Record<OfferedApprovalAction, string> = {
  approve: '已同意',
  reject: '已拒绝',
  withdraw: '已撤销申请',
  urge: '已催办',
};

export const approvalDone = (action: OfferedApprovalAction): string => tOf('approval', DONE[action]);

/** Decides on an approval as it is shown now. */
export function useDecide({ id, revision }: ApprovalInstanceDto) {
  const client = useQueryClient();
  const { running, press } = useOnePressOf<OfferedApprovalAction>();
  const decide = (action: OfferedApprovalAction, comment?: string): Promise<unknown> => {
    const path = `${approvalPath(id)}/actions`;
    const write = writeOnce(path, [action, comment], (actionId) => {
      const input: ApprovalActionInput = {
        actionId,
        expectedRevision: revision,
        action,
        ...(comment && { comment }),
      };
      return api.post(path, input);
    });
    // Also after a failure: somebody else may have decided meanwhile.
    return write.finally(() => void refreshWork(client));
  };
  const run = (action: OfferedApprovalAction) =>
    press(action, () => writeAndTell(decide(action), { done: approvalDone(action) }));
  return { running, run, decide };
}
