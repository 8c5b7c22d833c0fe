import { FILE_UPLOAD_MAX_BYTES, FinishFileUploadInput, InitFileUploadInput } from './uploads';

const messagesOf = (input: object) =>
  InitFileUploadInput.safeParse({ name: 'plan.pdf', size: 1, ...input }).error?.issues.map((issue) => issue.message);

test('an upload needs a name and fits the limit', () => {
  expect(messagesOf({ size: FILE_UPLOAD_MAX_BYTES })).toBeUndefined();
  expect(messagesOf({ size: FILE_UPLOAD_MAX_BYTES + 1 })).toEqual(['单个文件不超过 200 MB']);
  expect(messagesOf({ name: '\u3000 ' })).toEqual(['文件名不能为空']);
  expect(messagesOf({ size: 0 })).toHaveLength(1);
  expect(messagesOf({ size: 1.5 })).toHaveLength(1);
});

test('an empty file may be finished', () => {
  expect(FinishFileUploadInput.safeParse({ uploadKey: 'k', name: 'empty.txt', size: 0 }).success).toBe(true);
});
