import { queryOptions, useQuery, useQueryClient } from '@tanstack/react-query';
import { PlanCardDto, type RunInputRequestDto } from '@/contracts/runs';
import { pathId } from '@/core/http/client';
import { fetchAnew } from '@/core/query/fetch-anew';
import { useKeptFresh } from '@/core/query/kept-fresh';
import { NEWS_PACE } from '@/features/work/object-news';
import { POLL_MS, readOrNull, runKeys } from '../run-cache.data';
import { canControl, isTerminal } from '../run-rules';
import { postAnswer, type RunReply } from '../run-writes.data';
import { answeredPlan } from './plan-rules';

const planQuery = (planId: string) =>
  queryOptions({
    queryKey: runKeys.plan(planId),
    queryFn: () => readOrNull(`/plans/${pathId(planId)}`, PlanCardDto),
  });

/** The plan to which a run belongs; `live` while that run still changes it. */
export const usePlanCard = (planId: string, live: boolean) =>
  useQuery({
    ...planQuery(planId),
    refetchInterval: ({ state }) => (live || state.data?.status === 'running') && POLL_MS,
  });

/** A plan by itself, with what a person can do about it. */
export function useDelegationPlan(planId: string) {
  const client = useQueryClient();
  const { queryKey } = planQuery(planId);
  const refresh = () => fetchAnew(client, { queryKey, exact: true });
  useKeptFresh(queryKey, (event) => event.type === 'plan.updated' && event.planId === planId, NEWS_PACE);
  const { data: plan = null } = useQuery({
    ...planQuery(planId),
    staleTime: ({ state }) => (state.data && isTerminal(state.data.status) ? Number.POSITIVE_INFINITY : 0),
    refetchInterval: ({ state }) => state.data != null && canControl(state.data) && POLL_MS,
  });
  const answer = (request: RunInputRequestDto, reply: RunReply) => {
    const settle = () =>
      client.setQueryData(queryKey, (known) => known && answeredPlan(known, request.id, reply.skipped));
    return postAnswer(client, request, reply, settle, refresh);
  };
  return { plan, answer, refresh };
}
