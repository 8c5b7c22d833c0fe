import type { MinutesContent, MinutesDto } from '@/contracts/meeting-records';
import { isOvertaken, isUnanswered } from '@/core/http/failures';
import { fakeSite, type Route } from '@/core/http/fake-site.fixture';
import { failureIfAny, testInStorms } from '@/core/write/bad-line.fixture';
import { sampleId } from '../../../../local-site/company';
import { Minutes } from '../../../../local-site/meetings/minutes';
import { emptyMinutes } from './minutes.fixture';
import { minutesApi } from './minutes-api';
import { newDraftRow } from './minutes-rules';

describe('a draft whose answer was lost', () => {
  beforeEach(() => jest.useFakeTimers());
  afterEach(() => jest.useRealTimers());

  const minutes = (summary: string) => ({ body: { meetingId: 'm', content: { summary }, publishedContent: null } });

  test.each<[string, Route[], number, boolean]>([
    ['it comes', [minutes('昨天的'), minutes('今天的')], 2, true],
    ['it never does', [minutes('昨天的'), minutes(''), minutes('昨天的')], 3, false],
    ['the site is gone as well', ['offline'], 1, false],
  ])('is looked for until %s', async (_, answers, looks, hasCome) => {
    const calls = fakeSite({
      'POST /meetings/m/minutes/draft': 'offline',
      'GET /meetings/m/minutes': () => answers[calls.length - 2] as 'offline',
    });
    const drafted = failureIfAny(minutesApi.draft('m', { ...emptyMinutes(), summary: '昨天的' }));
    await jest.advanceTimersByTimeAsync(60_000);
    expect(await drafted).toEqual(hasCome ? null : expect.objectContaining({ code: 'NETWORK' }));
    expect(calls).toHaveLength(1 + looks);
  });
});

test('what the site has done counts, however little it tells of it', async () => {
  fakeSite({
    'GET /meetings/m/minutes': { body: { meetingId: 'm', content: {}, publishedContent: null } },
    'POST /meetings/m/minutes/tasks/confirm': { body: null },
    'POST /meetings/m/transcript/fetch-provider': { status: 204 },
  });
  expect(await minutesApi.makeTasks('m', [], [])).toBe(0);
  expect(await minutesApi.fetchTranscript('m')).toBe('fetched');
});

const PRESSES = 20;

testInStorms('what a host makes of the minutes stands beside what their tablet does', async (site, lin, random) => {
  site.of(Minutes).paceMs = 0;
  const id = sampleId('meeting', '客户访谈复盘');
  const path = `/meetings/${id}/minutes`;
  const now = () => site.ask(lin, 'GET', path) as MinutesDto;
  const saveElsewhere = (press: number) => {
    const content = { ...now().content, decisions: `平板 ${press}` };
    if (random.chance(0.3)) content.summary = `平板 ${press}`;
    site.ask(lin, 'POST', path, { content });
  };

  let shown: MinutesContent = now().content;
  for (let press = 1; !now().publishedAt; press++) {
    const isElsewhere = random.chance(0.3);
    if (isElsewhere) saveElsewhere(press);
    const { decisions, summary: before } = now().content;
    const isEnd = press > PRESSES;
    const summary = `手机 ${press}`;
    const error = await failureIfAny(isEnd ? minutesApi.publish(id, shown) : minutesApi.save(id, { summary }, shown));
    const at = `press ${press}`;
    expect([at, now().content.decisions]).toEqual([at, decisions]);
    if (!error && !isEnd) expect([at, now().content.summary]).toEqual([at, summary]);
    if (isOvertaken(error)) expect([at, shown]).not.toEqual([at, now().content]);
    if (before.startsWith('平板') && before !== shown.summary)
      expect([at, now().content.summary]).toEqual([at, before]);
    if (now().publishedAt) expect([at, now().publishedContent]).toEqual([at, shown]);
    if (!isUnanswered(error)) shown = now().content;
  }

  const tasks = () => now().taskDrafts ?? [];
  let known = tasks();
  for (let press = 1; press <= PRESSES; press++) {
    const added = (where: string) => ({ ...newDraftRow(`${where} ${press}`, ''), title: where });
    if (random.chance(0.3)) site.ask(lin, 'PUT', `${path}/task-drafts`, { drafts: [...tasks(), added('平板')] });
    const elsewhere = tasks().filter(({ title }) => title === '平板');
    const error = await failureIfAny(minutesApi.saveTasks(id, [...known, added('手机')], known));
    expect(tasks()).toEqual(expect.arrayContaining(elsewhere));
    if (!error) expect(tasks()).toContainEqual(added('手机'));
    known = tasks();
  }
});
