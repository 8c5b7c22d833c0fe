import { WELCOME_MESSAGE } from '@/contracts/conversations';
import type { Enterprise, Person } from './enterprise';
import type { Talks } from './talks';

export const PASSWORD = 'velmora-demo';

/** Ids that can be told apart at a glance: the first digits name the kind, the last ones count. */
export const sampleId = (kind: number, count: number) =>
  `${String(kind).padStart(8, '0')}-0000-4000-8000-${String(count).padStart(12, '0')}`;

const PEOPLE: [email: string, name: string, department: string, position: string][] = [
  ['lin', '林晓雯', '产品部', '产品经理'],
  ['chen', '陈志远', '研发部', '技术负责人'],
  ['wei', '韦嘉敏', '市场部', '市场总监'],
];

const person = ([email, name, department, position]: (typeof PEOPLE)[number], index: number): Person => ({
  id: sampleId(1, index + 1),
  name,
  email: `${email}@example.com`,
  password: PASSWORD,
  department,
  position,
  avatarFileId: null,
  assistantName: null,
  assistantId: sampleId(2, index + 1),
});

export const sampleEnterprise = (): Enterprise => ({
  id: sampleId(9, 1),
  name: '示例科技',
  people: PEOPLE.map(person),
  tokens: new Map(),
});

/** Who talks with whom, and what was said before anybody signed in. */
export function sampleTalks(talks: Talks, { people }: Enterprise) {
  for (const [index, { id, assistantId }] of people.entries()) {
    const talk = talks.open({ id: sampleId(3, index + 1), type: 'assistant' }, [id]);
    talks.append(talk, { senderType: 'assistant', senderId: assistantId, content: { text: WELCOME_MESSAGE } });
    talks.read(talk, id, 1);
  }
}
