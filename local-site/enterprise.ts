import { randomUUID } from 'node:crypto';
import { COMPANY, PASSWORD, PEOPLE, sampleId } from './company';
import { Problem } from './http';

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

/** Who works here and who is signed in: what every family stands on. */
export class Enterprise {
  readonly id = sampleId('enterprise', COMPANY);
  readonly name = COMPANY;
  readonly people = PEOPLE.map(
    ([key, name, department, position, status = 'active']): Person => ({
      id: sampleId('person', key),
      name,
      email: `${key}@example.com`,
      password: PASSWORD,
      department,
      position,
      avatarFileId: null,
      assistantName: null,
      assistantId: sampleId('assistant', key),
      assistantAvatarFileId: null,
      status,
    }),
  );
  /** token → employee id */
  readonly tokens = new Map<string, string>();
  /** employee id → the languages in which the person's last call asked for texts */
  readonly languages = new Map<string, string | undefined>();

  personOf(id: string): Person {
    const person = this.people.find((one) => one.id === id);
    if (!person) throw new Problem(404, 'NOT_FOUND', '成员不存在');
    return person;
  }

  /** Finds a person of the samples by the start of the address, such as "lin". */
  named(key: string): Person {
    return this.personOf(sampleId('person', key));
  }

  /** To whom a person reports. */
  headOf(person: Person): Person | null {
    const head = this.named('qin');
    return person === head ? null : head;
  }

  signIn({ id }: Person): string {
    const token = randomUUID();
    this.tokens.set(token, id);
    return token;
  }
}
