import { EmployeeLoginInput } from '@/contracts/session';
import { sessionOf, signInAs } from '../enterprise';
import { Problem } from '../http';
import type { Site } from '../site';

export function sessionRoutes({ on, enterprise }: Site) {
  on('POST /auth/login', { open: true, body: EmployeeLoginInput }, ({ body }) => {
    const person = enterprise.people.find((one) => one.email === body.email.toLowerCase());
    if (person?.password !== body.password) throw new Problem(400, 'UNAUTHENTICATED', '邮箱或密码错误');
    return { session: sessionOf(enterprise, person), token: signInAs(enterprise, person) };
  });
  on('GET /auth/session', {}, ({ me }) => ({ session: sessionOf(enterprise, me) }));
  on('POST /auth/logout', {}, ({ token }) => void enterprise.tokens.delete(token));
}
