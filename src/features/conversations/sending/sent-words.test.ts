import { withoutSent } from './sent-words';

const sent = { fileRecordId: 'f1', name: 'a.pdf', size: 3 };

test.each([
  ['好的', '好的', ''],
  ['好的\n还有一件事', '好的', '还有一件事'],
  ['好的，明天见', '好的', null],
  ['好', '好的', null],
  ['', '好的', null],
])('when "%s" stands there and "%s" was sent, %j is left', (text, sentText, left) => {
  const rest = withoutSent({ text, attachments: [sent] }, { text: sentText, attachments: [sent] });
  expect(rest).toEqual(left === null ? null : { text: left, attachments: [] });
});

test('files that were sent without words leave the words of others alone', () => {
  expect(withoutSent({ text: '新的', attachments: [sent] }, { text: '', attachments: [sent] })?.text).toBe('新的');
  expect(withoutSent({ text: '新的', attachments: [] }, { text: '', attachments: [sent] })).toBeNull();
});
