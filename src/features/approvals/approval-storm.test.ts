import type { ApprovalInstanceDto } from '@/contracts/approvals';
import { isUndecided } from '@/core/http/failures';
import { queryClient } from '@/core/query/query-client';
import { sessionKey } from '@/core/session/session';
import { failureIfAny, testInStorms } from '@/core/write/bad-line.fixture';
import { AlreadySaid } from '@/core/write/settle';
import { Approvals } from '../../../local-site/approvals/approvals';
import { Pending } from '../../../local-site/pending/pending';
import { isDecided } from './approval-rules';
import { writeToApproval } from './approval-writes.data';

testInStorms(
  'what an approver is told of their decision is so, and its words are there once',
  async (site, lin, random) => {
    queryClient.setQueryData(sessionKey, { employeeId: lin.id });
    site.of(Approvals);
    for (const { objectId, objectType } of site.of(Pending).of(lin)) {
      if (objectType !== 'approval') continue;
      const now = () => site.ask(lin, 'GET', `/approvals/${objectId}`) as ApprovalInstanceDto;
      const timesSaid = (words: string) => now().timeline.filter(({ comment }) => comment === words).length;
      let seen = now();
      for (let press = 1; ; press++) {
        const action = random.oneOf(['approve', 'reject'] as const);
        const words = action === 'reject' || seen.requireApprovalComment ? `第 ${press} 句` : undefined;
        const error = await failureIfAny(writeToApproval(seen, action, words));
        if (isUndecided(error)) {
          if (random.chance(0.5)) seen = now();
          continue;
        }
        const at = `press ${press}: ${action}`;
        if (!error) expect([at, isDecided(action, now(), lin.id)]).toEqual([at, true]);
        if (!error && words) expect([at, timesSaid(words)]).toEqual([at, 1]);
        if (error instanceof AlreadySaid) expect([at, timesSaid(error.said)]).toEqual([at, 1]);
        break;
      }
    }
  },
);
