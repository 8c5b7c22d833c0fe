import { act, waitFor } from '@testing-library/react-native';
import type { ExecutionCardDto, RunStatus } from '@/contracts/runs';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { hear, renderAppHook } from '@/core/render-app.fixture';
import { getSocket } from '@/core/socket/socket';
import { askingCard, cardOf, eventOf, questionOf } from './run.fixture';
import { runKeys } from './run-cache.data';
import { useConversationRuns, useRunCard } from './runs.data';

const READ = 'GET /runs/run';

/** A site whose answers to reads are handed out one by one. */
function slowSite(routes: Parameters<typeof fakeSite>[0] = {}) {
  const waiting: ((card: ExecutionCardDto) => void)[] = [];
  const read = () => new Promise<{ body: unknown }>((resolve) => void waiting.push((body) => resolve({ body })));
  const calls = fakeSite({ [READ]: read, ...routes });
  const answer = async (card: ExecutionCardDto) => {
    await waitFor(() => expect(waiting.length).toBeGreaterThan(0));
    await act(async () => waiting.shift()!(card));
  };
  return { calls, answer, reads: () => routesOf(calls).filter((route) => route === READ).length };
}

const turn = (status: RunStatus) => hear({ type: 'run.status', conversationId: 'talk', runId: 'run', status });
const happen = (seq: number) => hear({ type: 'run.event', conversationId: 'talk', runId: 'run', event: eventOf(seq) });

test('an answered question goes at once and stays away, whatever a read brings that began before', async () => {
  const question = questionOf('q');
  queryClient.setQueryData(runKeys.card('run'), askingCard(question));
  const site = slowSite({ 'POST /runs/run/answer': {} });
  const { result } = renderAppHook(() => useConversationRuns('talk'));
  await waitFor(() => expect(site.reads()).toBe(1));

  await act(async () => void result.current.answer(question, { answer: '正式', skipped: false }));
  await waitFor(() => expect(result.current.waiting).toBeNull());
  await site.answer(askingCard(question));
  expect(result.current.waiting).toBeNull();
  await site.answer(cardOf());
  await waitFor(() => expect(result.current.activeRunId).toBe('run'));
  expect(site.reads()).toBe(2);
});

test('a second try that finds everything done already is no failure; another answer than the accepted one is', async () => {
  const question = questionOf('twice');
  const over = { status: 409, body: { code: 'TERMINAL_STATE', message: '已经结束' } };
  const events = [eventOf(1, { type: 'input_received', detail: '正式' })];
  fakeSite({
    [READ]: { body: cardOf({ status: 'completed', events }) },
    'POST /runs/run/cancel': over,
    'POST /runs/run/answer': over,
  });
  const { result } = renderAppHook(() => useConversationRuns('talk'));
  const say = (answer: string) => result.current.answer(question, { answer, skipped: false });
  await act(async () => {
    await result.current.cancel('run');
    await say('正式');
    await expect(say('简短')).rejects.toMatchObject({ code: 'TERMINAL_STATE' });
  });
});

test.each([
  ['that went on with it is no failure', '正式', false, 'taken'],
  ['that went on with another one is told as lost', '简短', false, 'lost'],
  ['that still asks is told as lost', '正式', true, 'lost'],
])('an answer of which nothing was heard, to a run %s', async (_, detail, isAsking, outcome) => {
  const question = questionOf(`lost ${detail} ${isAsking}`);
  const events = [eventOf(1, { type: 'input_received', detail })];
  fakeSite({
    [READ]: { body: isAsking ? askingCard(question, { events }) : cardOf({ events }) },
    'POST /runs/run/answer': 'offline',
  });
  const { result } = renderAppHook(() => useConversationRuns('talk'));
  const say = () =>
    result.current.answer(question, { answer: '正式', skipped: false }).then(
      () => 'taken',
      () => 'lost',
    );
  await act(async () => expect(await say()).toBe(outcome));
});

test('what is heard while a run is read holds against an answer from before', async () => {
  const site = slowSite();
  const before = cardOf({ events: [eventOf(1)] });
  queryClient.setQueryData(runKeys.card('run'), before);
  const { result } = renderAppHook(() => useRunCard('run'));
  await waitFor(() => expect(site.reads()).toBe(1));
  await happen(2);
  await site.answer(before);
  await waitFor(() => expect(result.current.fetchStatus).toBe('idle'));
  expect(result.current.data?.events).toHaveLength(2);

  await act(async () => void result.current.refetch());
  await turn('waiting_input');
  await site.answer(before);
  await site.answer(cardOf({ status: 'waiting_input', state: 'need_input' }));
  await waitFor(() => expect(result.current.fetchStatus).toBe('idle'));
  expect(result.current.data?.status).toBe('waiting_input');
});

test('a run that begins to wait asks its question, also when the site tells of it without one', async () => {
  queryClient.setQueryData(runKeys.card('run'), cardOf());
  const site = slowSite();
  const { result } = renderAppHook(() => useConversationRuns('talk'));
  await site.answer(cardOf());
  const question = questionOf('q');
  await turn('waiting_input');
  await site.answer(askingCard(question));
  await waitFor(() => expect(result.current.waiting).toEqual(question));
  await hear({ type: 'run.status', conversationId: 'talk', runId: 'run', status: 'waiting_input', inputRequest: null });
  expect(result.current.waiting).toEqual(question);
  await site.answer(askingCard(question));
});

test('a hole among the steps has the run read once, however many hear of it', async () => {
  const site = slowSite();
  renderAppHook(() => [useRunCard('run'), useRunCard('run'), useConversationRuns('talk')]);
  // A run at work is read again by whoever begins to follow it.
  for (let count = 0; count < 2; count++) await site.answer(cardOf({ events: [eventOf(1)] }));
  await happen(2);
  expect(site.reads()).toBe(2);
  await happen(5);
  await happen(6);
  await site.answer(
    cardOf({ status: 'completed', state: 'completed', events: [1, 2, 3, 4, 5, 6].map((seq) => eventOf(seq)) }),
  );
  expect(site.reads()).toBe(3);
});

test('a run that could not be read at first is read when the line is back', async () => {
  fakeSite({ [READ]: { status: 400 } });
  const { result } = renderAppHook(() => useRunCard('run'));
  await waitFor(() => expect(result.current.isError).toBe(true));
  fakeSite({ [READ]: { body: cardOf() } });
  await act(async () => {
    for (const connected of getSocket().listeners('connect')) connected();
  });
  await waitFor(() => expect(result.current.data?.runId).toBe('run'));
});

test.each([
  ['has stopped', 'cancelled', 'done'],
  ['goes on', 'running', 'failed'],
] as const)('a run that %s although no answer to the stop came', async (_, status, outcome) => {
  fakeSite({ [READ]: { body: cardOf({ status }) }, 'POST /runs/run/cancel': 'offline' });
  const { result } = renderAppHook(() => [useConversationRuns('talk'), useRunCard('run')] as const);
  await act(async () => {
    const stopped = result.current[0].cancel('run').then(
      () => 'done',
      () => 'failed',
    );
    expect(await stopped).toBe(outcome);
  });
});

test('a run that is gone, or that nobody may see any more, holds nobody up', async () => {
  queryClient.setQueryData(runKeys.card('run'), cardOf());
  const calls = fakeSite({ [READ]: { status: 403 } });
  const { result } = renderAppHook(() => useConversationRuns('talk'));
  expect(result.current.activeRunId).toBe('run');
  await waitFor(() => expect(result.current.activeRunId).toBeNull());
  for (const seq of [2, 3, 4]) await happen(seq);
  expect(routesOf(calls)).toEqual([READ]);
});

test('a run that nobody knew asks its question, and one elsewhere is not fetched', async () => {
  const calls = fakeSite({ [READ]: { body: askingCard(questionOf('q')) } });
  const { result } = renderAppHook(() => useConversationRuns('talk'));
  await hear({ type: 'run.status', conversationId: 'elsewhere', runId: 'other', status: 'waiting_input' });
  await turn('waiting_input');
  await waitFor(() => expect(result.current.waiting?.id).toBe('q'));
  expect(routesOf(calls)).not.toContain('GET /runs/other');
});
