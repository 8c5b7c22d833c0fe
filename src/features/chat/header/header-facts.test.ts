import { headerFacts } from './header-facts';

const conversation = { title: null, dissolvedAt: null, linkedTaskTitle: null, counterpart: null };
const lin = { id: 'lin', name: '林晓雯', departmentName: null, positionName: null };

test.each([
  [{ type: 'assistant' }, { title: '我的助理', subtitle: null }],
  [
    { type: 'group', title: '发布会', dissolvedAt: '2026-01-01' },
    { title: '发布会', dissolved: true },
  ],
  [
    { type: 'direct', counterpart: lin },
    { title: '林晓雯', subtitle: null, online: true },
  ],
  [
    { type: 'work', linkedTaskTitle: '评审' },
    { title: '新工作对话', linkLabel: '关联任务：评审' },
  ],
  [{ type: 'project' }, { title: '协同', subtitle: '协同' }],
])('the header of %j', (entry, facts) => {
  const options = { isNewWork: false, myName: '陈志远', assistantName: '陈志远的助理', counterpartOnline: true };
  expect(headerFacts({ ...options, conversation: { ...conversation, ...entry } as never })).toMatchObject(facts);
});
