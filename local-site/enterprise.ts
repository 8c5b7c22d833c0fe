import { randomUUID } from 'node:crypto';
import type { PendingItemDto } from '@/contracts/cards';
import type { EmployeeSession } from '@/contracts/session';
import type { TaskDto } from '@/contracts/tasks';

export type Person = {
  id: string;
  name: string;
  email: string;
  password: string;
  department: string;
  position: string;
  avatarFileId: string | null;
  assistantName: string | null;
  assistantId: string;
  assistantAvatarFileId: string | null;
  status: 'active' | 'disabled' | 'departed';
};

export type Picture = { type: string; data: string | Buffer };

/** Everything the site knows. Each family of addresses keeps what only it needs to itself. */
export type Enterprise = {
  id: string;
  name: string;
  people: Person[];
  /** token → employee id */
  tokens: Map<string, string>;
  /** file id → a picture of a person or an assistant */
  pictures: Map<string, Picture>;
  /** employee id → what waits for that person's decision */
  pending: Map<string, PendingItemDto[]>;
  tasks: TaskDto[];
};

export function signInAs(enterprise: Enterprise, person: Person): string {
  const token = randomUUID();
  enterprise.tokens.set(token, person.id);
  return token;
}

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
