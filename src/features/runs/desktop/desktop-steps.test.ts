import { eventOf } from '../run.fixture';
import { isSupersededApproval, localActivityText, localToolView, pendingApprovals } from './desktop-steps';

const tool = (payload: Record<string, unknown>) => eventOf(1, { type: 'local.tool', payload });
const approval = (seq: number, payload: Record<string, unknown>) => eventOf(seq, { type: 'local.approval', payload });

test.each([
  [
    { tool: 'fs_read', files: [{ path: 'a/b/report.md' }, null, { path: 'c\\notes.txt' }] },
    '读取「report.md」等 2 个文件',
  ],
  [{ tool: 'fs_write', files: 'broken' }, '写入文件'],
  [{ tool: 'fs_move', files: [{ path: 'a/$&/' }] }, '移动「$&」'],
  [{ tool: 'shell_exec', description: '  ' }, '运行命令'],
  [{ tool: 'constructor', summary: '打开文件' }, '打开文件'],
  [{ tool: 'fs_read', decision: 'deny', exitCode: 0 }, '未执行：读取文件'],
  [{ tool: 'fs_read', exitCode: 2 }, '读取文件（未成功）'],
])('%j reads "%s"', (payload, text) => {
  expect(localToolView(tool(payload)).text).toBe(text);
});

test('what has just begun on the desktop is what the run does now', () => {
  const start = eventOf(1, { payload: { local: true, phase: 'start', tool: 'fs_list' } });
  expect(localActivityText(start)).toBe('正在查看文件夹');
  expect(localActivityText(eventOf(1, { payload: { tool: 'fs_list' } }))).toBeNull();
});

test('an approval shows once, as it stands', () => {
  const [decidedOnce, decision] = [approval(1, { requestId: 'a' }), approval(2, { requestId: 'a', decision: 'deny' })];
  const [open, nameless] = [approval(3, { requestId: 'b', decision: 'pending' }), approval(4, {})];
  const events = [decidedOnce, decision, open, nameless];
  expect(pendingApprovals(events)).toEqual([open]);
  expect(events.filter((event) => isSupersededApproval(event, events))).toEqual([decidedOnce, nameless]);
});
