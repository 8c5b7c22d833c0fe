/*
 * Checks the knowledge base's input rules: telling formats by file name, defaults and switches of
 * the list query, messages of forms, and how creating and updating a file source differ in their
 * defaults.
 */
import { InitKnowledgeUploadInput, KnowledgeGrantInput, knowledgeFormatOf, ListKnowledgeItemsQuery } from './knowledge';
import { CreateKnowledgeSourceInput, UpdateKnowledgeSourceInput } from './knowledge-sources';

// Only the part after the last dot counts, in lower case. A name without a dot is its own last
// part, hence 'pdf' is a PDF.
test.each([
  ['报告.PDF', 'pdf'],
  ['table.xls', 'xlsx'],
  ['data.csv', 'text'],
  ['scan.tiff', 'image'],
  ['backup.tar.gz', 'other'],
  ['name.', 'other'],
  ['README', 'other'],
  ['pdf', 'pdf'],
])('the file %s is of the format %s', (name, format) => {
  expect(knowledgeFormatOf(name)).toBe(format);
});

test('a list query takes its switches from the address and fills what is missing', () => {
  const query = { includeChildren: false, filter: 'all', page: 1, pageSize: 20, sort: 'updatedAt', order: 'desc' };
  expect(ListKnowledgeItemsQuery.parse({})).toEqual(query);
  expect(ListKnowledgeItemsQuery.parse({ includeChildren: 'false' })).toEqual(query);
  expect(ListKnowledgeItemsQuery.parse({ includeChildren: 'true' }).includeChildren).toBe(true);
  expect(ListKnowledgeItemsQuery.safeParse({ includeChildren: 'yes' }).success).toBe(false);
});

// 209715200 is exactly 200 × 1024 × 1024, the largest size that passes. An undefined message means
// that the input is accepted.
test.each([
  [KnowledgeGrantInput, { scope: 'company' }, undefined],
  [KnowledgeGrantInput, { scope: 'department', departmentId: null }, '请选择部门'],
  [KnowledgeGrantInput, { scope: 'employee' }, '请选择员工'],
  [InitKnowledgeUploadInput, { name: 'a.pdf', size: 209715200 }, undefined],
  [InitKnowledgeUploadInput, { name: 'a.pdf', size: 209715201 }, '文件不能超过 200 MB'],
])('a form says what is wrong (%#)', (schema, input, message) => {
  expect(schema.safeParse(input).error?.issues[0]?.message).toBe(message);
});

test('a change to a file source leaves alone what it does not name', () => {
  const source = { name: '共享盘', protocol: 'smb', host: 'files' };
  expect(CreateKnowledgeSourceInput.parse(source)).toEqual({ ...source, basePath: '/', options: {} });
  expect(UpdateKnowledgeSourceInput.parse({})).toEqual({});
  // Every field may be left out of an update, but one that is given must still be valid.
  expect(UpdateKnowledgeSourceInput.safeParse({ name: ' ' }).error?.issues[0]?.message).toBe('请输入名称');
});
