import { newProjectBody, projectUpdateBody } from './space-bodies';

// At home it is eight hours later: the first of April.
const now = { name: '官网改版', description: '新首页', plannedEndAt: '2027-03-31T16:00:00Z', ownerEmployeeId: 'song' };
const all = { name: '官网改版', description: '新首页', plannedEndAt: '2027-04-01', ownerEmployeeId: 'song' };
const { plannedEndAt: _, ...undated } = all;

test.each([
  [{ name: ' 新官网 ' }, { ...all, name: '新官网' }],
  [{ plannedEndAt: '' }, undated],
  [{ plannedEndAt: '2027-05-02' }, { ...all, plannedEndAt: '2027-05-02' }],
  [{ description: ' ' }, { name: all.name, plannedEndAt: all.plannedEndAt, ownerEmployeeId: 'song' }],
  [{ ownerEmployeeId: 'lin' }, { ...all, ownerEmployeeId: 'lin' }],
])('the edit %j says everything else again', (edits, body) => {
  expect(projectUpdateBody(now, edits)).toEqual(body);
});

test('a new space says nothing of what was left empty', () => {
  const empty = { description: ' ', plannedEndAt: '', ownerId: null, memberIds: [], managerEnabled: false };
  expect(newProjectBody({ name: ' 审计 ', ...empty })).toEqual({ name: '审计', managerEnabled: false });
});
