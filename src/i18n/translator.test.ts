import { RECEIPT_COPY } from '@/contracts/receipts';
import { REMINDER_COPY } from '@/contracts/reminders';
import { loadCatalogues } from './catalogues';
import { createTranslator } from './translator';

const english = loadCatalogues.en();
const site = createTranslator(english.server, english.interface);
const ours = createTranslator(english.interface);

describe('texts of the interface', () => {
  const small = createTranslator(
    new Map([
      ['已选 {n} 人', '{n} selected'],
      ['共 {total} 项，完成 {n} 项', '{n} of {total} task done|{n} of {total} tasks done'],
      ['{n} 天', '{n} day|{n} days'],
      ['{m}月{d}日', '{mon} {d}'],
    ]),
  );
  test.each([
    ['已选 {n} 人', { n: 2 }, '2 selected'],
    ['{n} 天', { n: 1 }, '1 day'],
    ['{n} 天', { n: '1' }, '1 days'],
    ['{n} 天', undefined, '{n} days'],
    ['共 {total} 项，完成 {n} 项', { n: 1, total: 5 }, '1 of 5 tasks done'],
    ['{m}月{d}日', { m: 3, d: 9 }, 'Mar 9'],
    ['{m}月{d}日', { m: 13, d: 9 }, '{mon} 9'],
    ['没有译文：{name}', { name: 'A' }, '没有译文：A'],
    // A value is never read as a text with places of its own.
    ['{n}：{name}', { name: '{n} $&.pdf', n: 3 }, '3：{n} $&.pdf'],
  ])('%s with %j gives %s', (key, params, shown) => expect(small.tr(key, params)).toBe(shown));

  test.each([
    ['以后再说', 'Not now', 'Later'],
    ['当前版本', 'Version', 'Version'],
    ['会议已结束', 'Meeting ended', 'This meeting has ended'],
  ])('%s reads "%s" in the interface and "%s" from the site', (key, interfaceText, siteText) => {
    expect(ours.tr(key)).toBe(interfaceText);
    expect(site.trMessage(key)).toBe(siteText);
  });

  test('the sign-in line joins to one sentence', () => {
    const pieces = ['登录即表示同意', '《用户协议》', '与', '《隐私政策》'].map((piece) => ours.tr(piece));
    expect(pieces.join('')).toBe('By signing in you agree to the Terms of Use and the Privacy Policy');
  });
});

describe('texts of the site', () => {
  test.each([
    ['已检索 3 条企业知识', 'Found 3 results in the knowledge base'],
    ['已检索 1 条企业知识', 'Found 1 result in the knowledge base'],
    ['已检索 007 条企业知识', 'Found 7 results in the knowledge base'],
    ['解析超时（已重试 3 次）', 'Processing timed out (tried 3 times)'],
    ['Amelia 创建了群聊，成员：Ben、Priya', 'Amelia created the group. Members: Ben, Priya'],
    ['3 分钟前', '3 分钟前'],
    ['已选 3 人', '已选 3 人'],
    ['Request timed out', 'Request timed out'],
  ])('%s reads %s', (text, shown) => expect(site.trMessage(text)).toBe(shown));

  test.each([
    ['3 分钟前', '3 minutes ago'],
    ['1 分钟前', '1 minute ago'],
  ])('%s reads %s when it is trusted', (text, shown) => expect(site.trMessage(text, { trusted: true })).toBe(shown));

  test('the lead time of a task reminder reads as a time', () => {
    const reminder = '2 项任务将在 提前 1 天 到期，请提前安排。';
    expect(site.trMessage(reminder, { trusted: true })).toContain('in 1 day');
  });

  test('a text that seems to hold itself without end is read all the same', () => {
    expect(site.trMessage(`${'发送失败：'.repeat(9000)}完`)).toMatch(/完$/);
  });

  /** Names and titles are no texts of the site; what it chooses among is. */
  const names = (
    'accountName actorName appName applicantName assigneeName at body executorName flowName from hostName ' +
    'initiatorName item items managerName meetingTitle name nodeName participantName platformName progress ' +
    'projectName question reason summary title to until what'
  ).split(' ');
  const SENT = {
    ...Object.fromEntries(names.map((name) => [name, name])),
    ...{ count: 3, minutes: 15, days: 2, hours: 5 },
    ...{ leadLabel: '提前 2 天', periodLabel: '周报', verb: '确认', decision: '同意' },
  };

  test('every reminder and receipt reads in English', () => {
    const { channel_page_changed: pageChanged, ...reminders } = REMINDER_COPY;
    const sentences = [
      ...Object.values(reminders).flatMap((copy) => Object.values(copy(SENT))),
      ...Object.values(pageChanged!({ ...SENT, what: '评论的读取和回复' })),
      ...Object.values(RECEIPT_COPY).flatMap((copy) => [copy(SENT), copy({ ...SENT, reason: '', to: '' })]),
    ];
    const shown = sentences.map((text) => site.trMessage(text, { trusted: true }));
    expect(shown.filter((text) => /[\u4e00-\u9fff]/.test(text))).toEqual([]);
  });

  // What the site may leave out is replaced by a Chinese text or by nothing, which needs a template of its own.
  test.each<[string, Record<string, unknown>]>([
    ['skill_submission_rejected', { name: 'Minutes' }],
    ['flow_node_failed', {}],
    ['flow_node_waiting', { projectName: 'Spring', until: '18:00' }],
    ['flow_intake_held', { projectName: 'Spring', hours: 5 }],
    ['flow_intake_held', { projectName: 'Spring', hours: 5, waiting: false }],
    ['flow_intake_held', { projectName: 'Spring', hours: 5, waiting: false, accountName: 'Shop' }],
    ['flow_intake_passed', { projectName: 'Spring', count: 2, items: 'Price?' }],
    ['wecom_welcome_held', {}],
  ])('the reminder %s with only %j reads in English', (key, params) => {
    const { preview } = REMINDER_COPY[key]!(params);
    expect(site.trMessage(preview, { trusted: true })).not.toMatch(/[\u4e00-\u9fff]/);
  });

  const small = createTranslator(
    new Map([
      ['已完成「{title}」', 'Finished “{title}”'],
      ['完成 {count} 项「{title}」', '{count} “{title}” done|{count} of “{title}” done'],
      ['{name}和{other}一起{state}了', '{other}, {name}: {state}'],
      ['长文本', 'one | two'],
    ]),
  );
  test.each([
    ['已完成「007」', 'Finished “007”'],
    ['已完成「{n} $& 」', 'Finished “{n} $& ”'],
    ['已完成「」', '已完成「」'],
    ['已完成「a」」', 'Finished “a」”'],
    ['甲和乙和丙一起一起来了', '乙和丙, 甲: 一起来'],
    ['长文本', 'one | two'],
  ])('%s reads %s by its template', (text, shown) => expect(small.trMessage(text)).toBe(shown));

  test.each([
    ['已确认，日程「周会」已创建。', 'Confirmed — “周会” created (Schedule).'],
    ['已确认，日程「周会」已创建（时间：明天 10:00）。', 'Confirmed — “周会” created (Schedule; 时间：明天 10:00).'],
    ['已处理 3 张卡片，其中 1 张未能执行：', "Handled 3 cards — 1 couldn't be done:"],
    ['当前只有 2 张待确认卡片，没有第 3 张。周会、日报。', "There's no card 3; pending cards: 2. 周会、日报."],
    [
      '待确认：取消会议「周会」，原因「出差」。',
      'Waiting for your confirmation — Meeting "周会" will be cancelled; reason: "出差".',
    ],
    [
      '（没有找到对应的部门，请确认部门名称。）',
      "(I couldn't find that department — please check the department name.)",
    ],
    [
      '（市场部目前没有其他在职成员，没有可发送的对象。）',
      "(There are no other active members in 市场部, so there's no one to send it to.)",
    ],
    [
      '已交给「数据分析专家」执行：写周报，过程和结果会直接回复在这里。',
      "Handed to “Data Analysis Expert”: 写周报. You'll see the progress and the results right here.",
    ],
    ['找不到成员「陶子安」，请确认姓名。', "I couldn't find a member named “陶子安” — please check the name."],
    ['找不到成员「陶子安」，请确认姓名', 'No member named “陶子安” — please check the name'],
    ['【9月1日 至 9月7日 的日程 · 12 条】', '[Your calendar, 9月1日 to 9月7日 · 12]'],
    ['· 9月2日 全天 团建', '· 9月2日 all day · 团建'],
    ['· 9月3日 10:00-11:00 会议 周会', '· 9月3日 10:00-11:00 · meeting: 周会'],
    ['- 报价单.pdf（我上传的，1.2 MB，9月1日）', '- 报价单.pdf (uploaded by you, 1.2 MB, 9月1日)'],
    ['【周会】明天 10:00，主持人 陶子安（你），受邀 5 人', '“周会” 明天 10:00 — host: 陶子安 (you), 5 invited'],
    ['【周会】明天 10:00，主持人 陶子安，受邀 5 人', '“周会” 明天 10:00 — host: 陶子安, 5 invited'],
    ['你近 7 天没有提交过审批记录。', "You haven't submitted any approval requests in the last 7 days."],
    ['陶子安近 7 天没有请假审批记录。', '陶子安 has no Leave approval records in the last 7 days.'],
    ['陶子安近 1 天没有请假的审批记录。', '陶子安 has no Leave approval records in the last 1 day.'],
    ['已取消（全部，共 1 次）', 'Cancelled 1 occurrence'],
    ['已取消（全部，共 5 次）', 'Cancelled all 5 occurrences'],
    ['【审批标题】SP-001 · 请假 · 已通过（3/3）', '“审批标题” SP-001 · Leave · Approved (3/3)'],
    [
      '发送失败：邮箱服务器连不上，请检查个人设置 · 邮箱配置',
      "Couldn't send: the mail server can't be reached — check Settings · Email account",
    ],
    [
      '数据分析专家 交接给 文档写作专家：整理报告（附 1 个文件）',
      'Data Analysis Expert handed off to Document Writing Expert: 整理报告 (1 file attached)',
    ],
  ])('the assistant’s reply %s reads %s', (text, shown) => expect(site.trLines(text)).toBe(shown));

  test('several lines keep their markers and blanks', () => {
    const lines = ['1. 已检索 3 条企业知识 ', '- 联网搜索 2 条结果\r', '', '- ', 'Hello', '2.已完成', '  > 已完成'];
    expect(site.trLines(lines.join('\n')).split('\n')).toEqual([
      '1. Found 3 results in the knowledge base ',
      '- Web search · 2 results\r',
      '',
      '- ',
      'Hello',
      '2.Done',
      '  > Done',
    ]);
  });
});
