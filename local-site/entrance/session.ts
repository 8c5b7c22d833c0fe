import { ChangePasswordInput, EmployeeLoginInput, type EmployeeSession } from '@/contracts/session';
import type { Enterprise, Person } from '../enterprise';
import { Problem } from '../http';
import type { Site } from '../site';

export function sessionOf(enterprise: Enterprise, person: Person): EmployeeSession {
  return {
    employeeId: person.id,
    enterpriseId: enterprise.id,
    enterpriseName: enterprise.name,
    name: person.name,
    email: person.email,
    avatarFileId: person.avatarFileId,
    departmentId: null,
    departmentName: person.department,
    positionName: person.position,
    roleName: null,
    permissions: { insightsView: false, modules: {} },
    assistantName: person.assistantName,
    assistantId: person.assistantId,
    assistantAvatarFileId: person.assistantAvatarFileId,
  };
}

export function sessionRoutes({ on, enterprise, controls }: Site) {
  on('POST /auth/login', { open: true, body: EmployeeLoginInput }, ({ body }) => {
    const person = enterprise.people.find((one) => one.email === body.email.toLowerCase());
    if (person?.password !== body.password) throw new Problem(400, 'UNAUTHENTICATED', '邮箱或密码错误');
    return { session: sessionOf(enterprise, person), token: enterprise.signIn(person) };
  });
  on('GET /auth/session', {}, ({ me }) => ({ session: sessionOf(enterprise, me) }));
  on('POST /auth/password', { body: ChangePasswordInput }, ({ me, body }) => {
    if (me.password !== body.currentPassword) throw new Problem(400, 'WRONG_PASSWORD', '当前密码不正确');
    me.password = body.newPassword;
    controls.revoke(me.id);
  });
  on('POST /auth/logout', {}, ({ token }) => void enterprise.tokens.delete(token));
}
