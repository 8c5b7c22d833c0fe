import { followDrafts, invalidDraftKeys, newDraftRow, sectionBody } from './minutes-rules';

test.each([
  ['- 一\n\n * 二 \n• 三', { kind: 'bullets', items: ['一', '二', '三'] }],
  ['- 一\n二', { kind: 'text', text: '- 一\n二' }],
  ['-一', { kind: 'text', text: '-一' }],
  [' 一\n\n二 ', { kind: 'text', text: '一\n\n二' }],
  [' \n ', { kind: 'empty' }],
  [null, { kind: 'empty' }],
])('%j is laid out', (text, body) => {
  expect(sectionBody(text)).toEqual(body);
});

test('a draft needs a title, an assignee and an end', () => {
  const whole = { ...newDraftRow('whole', ''), title: '写方案', assigneeEmployeeId: 'a', plannedEndAt: '2026-06-03' };
  const drafts = [whole, { ...whole, key: 'blank', title: ' ' }, { ...whole, key: 'endless', plannedEndAt: null }];
  expect([...invalidDraftKeys(drafts)]).toEqual(['blank', 'endless']);
});

test('drafts follow another device, but for what was written, added or deleted here', () => {
  const draft = (key: string, title = '') => ({ ...newDraftRow(key, ''), title });
  const known = ['left', 'written', 'deleted', 'gone'].map((key) => draft(key));
  const here = [known[0]!, draft('written', '这里'), draft('added', '这里'), known[3]!];
  const latest = [draft('left', '别处'), draft('written', '别处'), draft('deleted', '别处'), draft('new', '别处')];
  expect(followDrafts(here, known, latest).map(({ key, title }) => key + title)).toEqual([
    'left别处',
    'written这里',
    'new别处',
    'added这里',
  ]);
});
