import { AppUser, EnterpriseApp } from './apps';

test('an app with a scope that is newer than this app stays usable', () => {
  const app = {
    id: 'a1',
    key: 'crm',
    name: '客户',
    entryUrl: 'https://crm.example.com/',
    installed: true,
    enabled: true,
    availability: 'available',
    accessible: true,
    grantedScopes: ['tasks:publish', 'payroll:read'],
  };
  expect(EnterpriseApp.parse(app)).toEqual(app);
});

test("an app's page learns everything that the site tells of the employee", () => {
  const user = {
    id: 'e1',
    name: '林一',
    email: 'lin@example.com',
    avatarUrl: null,
    department: { id: 'd1', name: '销售', floor: 3 },
    position: null,
    role: null,
    appRole: null,
    enterprise: { id: 'n1', name: '示例公司' },
    staffNumber: '0042',
  };
  expect(AppUser.parse(user)).toEqual(user);
});
