import type { TaskRequestDto } from '@/contracts/tasks';
import { isUndecided } from '@/core/http/failures';
import { failureIfAny, testInStorms } from '@/core/write/bad-line.fixture';
import { AlreadySaid } from '@/core/write/settle';
import { TaskRequests } from '../../../../local-site/tasks/task-requests';
import { writeToRequest } from './request-writes.data';

const PRESSES = 30;

testInStorms('whoever answers a request learns which of their words have gone out', async (site, lin, random) => {
  const wei = site.enterprise.named('wei');
  const { id } = site
    .of(TaskRequests)
    .of(lin)
    .find(({ assigneeId, status }) => assigneeId === lin.id && status === 'pending_assignee')!;
  const now = () => site.ask(lin, 'GET', `/tasks/requests/${id}`) as TaskRequestDto;
  const timesSaid = (words: string) => now().communications.filter(({ body }) => body === words).length;
  const sendAgain = (expectedRevision: number) => {
    const resending = { action: 'resend', actionId: `wei ${expectedRevision}`, expectedRevision };
    site.ask(wei, 'POST', `/tasks/requests/${id}/actions`, resending);
  };

  let seen = now();
  let words = '第 0 句';
  for (let press = 1; press <= PRESSES; press++) {
    const { status, revision } = now();
    if (status === 'feedback_pending_initiator' && random.chance(0.3)) sendAgain(revision);
    const error = await failureIfAny(writeToRequest(seen, 'feedback', words));
    const isLost = isUndecided(error);
    const at = `press ${press}: ${words}`;
    if (!isLost) expect([at, timesSaid(words)]).toEqual([at, error ? 0 : 1]);
    if (error instanceof AlreadySaid) expect([at, timesSaid(error.said)]).toEqual([at, 1]);
    if (!isLost || random.chance(0.5)) seen = now();
    // Whoever sees their words there has no reason to say them again.
    const areSeen = seen.communications.some(({ body }) => body === words);
    if (!isLost || areSeen || random.chance(0.5)) words = `第 ${press} 句`;
  }
});
