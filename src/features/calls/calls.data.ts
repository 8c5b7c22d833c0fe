import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { create } from 'zustand';
import type { CallDto, CallTranscriptDto } from '@/contracts/calls';
import { fetchAnew } from '@/core/query/fetch-anew';
import { queryClient } from '@/core/query/query-client';
import { onSignedOut } from '@/core/session/session';
import { callsApi } from './calls-api';
import { type CallLine, mergeCallTranscript } from './rules/transcript';

const CALLS_WITH_LINES = 3;

export const callKeys = {
  transcript: (id: string) => ['calls', 'transcript', id] as const,
  call: (id: string) => ['calls', 'call', id] as const,
};

// What was said on the phone stays off the device.
queryClient.setQueryDefaults(['calls'], { meta: { persist: false } });

/** What was heard in the last calls while they ran, by call and by number. */
const useLiveLines = create<ReadonlyMap<string, ReadonlyMap<number, CallLine>>>(() => new Map());
onSignedOut(() => useLiveLines.setState(new Map(), true));

export function noteLiveLine(callId: string, line: CallLine): void {
  useLiveLines.setState((calls) => {
    const others = [...calls].filter(([id]) => id !== callId).slice(1 - CALLS_WITH_LINES);
    return new Map([...others, [callId, new Map(calls.get(callId)).set(line.seq, line)]]);
  }, true);
}

/** What is said in a call, as it is said, and afterwards. */
export function useCallTranscript(callId: string, { enabled = true } = {}) {
  const query = useQuery({
    queryKey: callKeys.transcript(callId),
    queryFn: () => callsApi.transcript(callId),
    staleTime: 10_000,
    enabled: enabled && callId !== '',
  });
  const live = useLiveLines((calls) => calls.get(callId));
  const segments = query.data?.segments;
  const lines = useMemo(() => mergeCallTranscript(segments ?? [], [...(live?.values() ?? [])]), [segments, live]);
  return { call: query.data?.call ?? null, lines, query };
}

/** A call as the site tells it now, for a record that may be out of date. */
export const useCallNow = (callId: string | null) =>
  useQuery({
    queryKey: callKeys.call(callId ?? ''),
    queryFn: () => callsApi.get(callId!),
    staleTime: 60_000,
    enabled: callId !== null,
  });

/** Brings an open transcript up to date with its call. */
export function noteCallUpdate(call: CallDto): void {
  const queryKey = callKeys.transcript(call.id);
  const known = queryClient.getQueryData<CallTranscriptDto>(queryKey);
  if (!known) return;
  queryClient.setQueryData<CallTranscriptDto>(queryKey, { ...known, call });
  const { status, transcriptStatus } = known.call;
  if (status !== call.status || transcriptStatus !== call.transcriptStatus)
    void fetchAnew(queryClient, { queryKey, exact: true });
}
