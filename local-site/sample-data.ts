import type { Enterprise, Person, Picture } from './enterprise';
import { drawEmblem, drawPortrait, type Portrait } from './portraits';
import { type SampleTalk, talksAmong } from './sample-talks';
import { sampleTasks } from './sample-tasks';
import type { Talk, Talks } from './talks';

export const PASSWORD = 'velmora-demo';

/** Ids that can be told apart at a glance: the first digits name the kind, the last ones count. */
export const sampleId = (kind: number, count: number) =>
  `${String(kind).padStart(8, '0')}-0000-4000-8000-${String(count).padStart(12, '0')}`;

const PEOPLE: [email: string, name: string, department: string, position: string, status?: Person['status']][] = [
  ['lin', '林晓雯', '产品部', '产品经理'],
  ['chen', '陈志远', '研发部', '技术负责人'],
  ['wei', '韦嘉敏', '市场部', '市场总监'],
  ['zhou', '周子轩', '研发部', '后端工程师'],
  ['song', '宋雨桐', '产品部', '交互设计师'],
  ['he', '何俊杰', '研发部', '前端工程师'],
  ['liang', '梁诗雅', '市场部', '品牌经理'],
  ['fang', '方明哲', '产品部', '数据分析师'],
  ['xu', '许安然', '市场部', '客户经理'],
  ['gao', '高远', '研发部', '测试工程师'],
  ['tang', '唐佳怡', '产品部', '用户研究员'],
  ['amelia', 'Amelia Wong', '市场部', '海外市场经理'],
  ['shen', '沈曼', '市场部', '活动策划', 'departed'],
];

/** Some people have a picture; everybody else goes by the name's initial. */
const PORTRAITS: Record<string, Portrait> = {
  chen: { ground: '#DCE8F5', shirt: '#3B5FA0', skin: '#F2CDB2', hair: '#2B2326', style: 'short', glasses: true },
  wei: { ground: '#F6E3DD', shirt: '#B4574C', skin: '#F5D5BF', hair: '#3A2620', style: 'long' },
  song: { ground: '#E3EFE4', shirt: '#4C7A5B', skin: '#F0C9AC', hair: '#26211F', style: 'bob' },
  he: { ground: '#EEE7F8', shirt: '#6453A3', skin: '#EFC6A6', hair: '#221D20', style: 'parted' },
  tang: { ground: '#FBEFD9', shirt: '#C88A2E', skin: '#F6D8C3', hair: '#4A2F25', style: 'bun' },
  amelia: { ground: '#DFF0F0', shirt: '#2F7C80', skin: '#F3CFB4', hair: '#2E2527', style: 'long', glasses: true },
};

const ASSISTANT_OF_CHEN = drawEmblem('#2B3A67', '#9CC4FF');

const portraitId = (index: number) => sampleId(10, index + 1);
const emblemId = sampleId(11, 1);

const person = ([email, name, department, position, status]: (typeof PEOPLE)[number], index: number): Person => ({
  id: sampleId(1, index + 1),
  name,
  email: `${email}@example.com`,
  password: PASSWORD,
  department,
  position,
  avatarFileId: Object.hasOwn(PORTRAITS, email) ? portraitId(index) : null,
  assistantName: null,
  assistantId: sampleId(2, index + 1),
  assistantAvatarFileId: email === 'chen' ? emblemId : null,
  status: status ?? 'active',
});

function samplePictures(): Map<string, Picture> {
  const portraits = PEOPLE.flatMap(([email], index): [string, string][] => {
    const portrait = PORTRAITS[email];
    return portrait ? [[portraitId(index), drawPortrait(portrait)]] : [];
  });
  const drawn: [string, string][] = [...portraits, [emblemId, ASSISTANT_OF_CHEN]];
  return new Map(drawn.map(([fileId, data]) => [fileId, { type: 'image/svg+xml', data }]));
}

export function sampleEnterprise(): Enterprise {
  const people = PEOPLE.map(person);
  return {
    id: sampleId(9, 1),
    name: '示例科技',
    people,
    tokens: new Map(),
    pictures: samplePictures(),
    pending: new Map(),
    tasks: sampleTasks(people, (count) => sampleId(5, count)),
  };
}

/** Who talks with whom, and what was said before anybody signed in. */
export function sampleTalks(talks: Talks, enterprise: Enterprise) {
  for (const [index, sample] of talksAmong(enterprise.people).entries()) {
    addTalk(talks, enterprise, sampleId(3, index + 1), sample);
  }
}

/** Gives a person as many conversations as somebody has after years, a new one every few hours. */
export function sampleManyTalks(talks: Talks, { people }: Enterprise, owner: Person, count: number) {
  const others = people.filter(({ id }) => id !== owner.id);
  for (let index = 0; index < count; index++) {
    const other = others[index % others.length]!;
    const type = index % 2 ? ('work' as const) : ('group' as const);
    const members = type === 'work' ? [owner.id] : [owner.id, other.id, others[(index + 1) % others.length]!.id];
    const talk = talks.open(
      { id: sampleId(4, index + 1), type, title: `项目 ${index + 1}`, ownerId: other.id },
      members,
    );
    const createdAt = new Date(Date.now() - index * 3_600_000).toISOString();
    const text = `第 ${index + 1} 期的材料已经整理好，请查收。`;
    const sender = type === 'work' ? ({ senderType: 'assistant', senderId: owner.assistantId } as const) : null;
    talks.append(talk, { senderType: 'user', senderId: other.id, ...sender, content: { text }, createdAt });
    if (index % 10) talks.read(talk, owner.id, 1);
  }
}

const REMARKS = [
  '收到，我看一下。',
  '新版的流程图已经更新，第三步和第四步合并了，评审时可以直接用这一版。',
  '下午三点可以吗？',
  '可以。',
  '测试环境今晚会重启，大约十分钟。重启之后请重新登录一次，之前保存的草稿不受影响，有问题随时在这里说。',
  '客户那边确认了，按原计划走。',
];

/** A direct chat of years: message `n` says its number. */
export function sampleLongTalk(talks: Talks, [one, other]: [Person, Person], count = 5000): Talk {
  const talk = talks.open({ id: sampleId(3, 999), type: 'direct' }, [one.id, other.id]);
  for (let index = 0; index < count; index++) {
    const createdAt = new Date(Date.now() - (count - index) * 3_600_000).toISOString();
    const text = `${index + 1}：${REMARKS[index % REMARKS.length]}`;
    talks.append(talk, { senderType: 'user', senderId: (index % 3 ? other : one).id, content: { text }, createdAt });
  }
  for (const { id } of [one, other]) talks.read(talk, id, count);
  return talk;
}

function addTalk(talks: Talks, { people, pending }: Enterprise, id: string, sample: SampleTalk) {
  const byKey = (key: string) => {
    const found = people.find(({ email }) => email === `${key}@example.com`);
    if (!found) throw new Error(`Nobody is called ${key}`);
    return found;
  };
  const members = sample.members.split(' ').map(byKey);
  const owner = members[0]!;
  const { type, title = null, automationId = null, active = false, linkedTask = null } = sample;
  const ownerId = type === 'group' ? owner.id : null;
  const talk = talks.open(
    { id, type, title, automationId, active, linkedTask, ownerId },
    members.map((member) => member.id),
  );

  for (const [from, content, minutesAgo] of sample.lines) {
    const createdAt = new Date(Date.now() - minutesAgo * 60_000).toISOString();
    const sender =
      from === 'assistant'
        ? ({ senderType: 'assistant', senderId: owner.assistantId } as const)
        : ({ senderType: 'user', senderId: byKey(from).id } as const);
    talks.append(talk, { ...sender, content: typeof content === 'string' ? { text: content } : content, createdAt });
  }
  if (sample.dissolved) talk.dissolvedAt = new Date().toISOString();

  const last = talk.messages.length;
  for (const member of members) {
    const key = member.email.split('@')[0]!;
    talks.read(talk, member.id, last - (sample.unread?.[key] ?? 0));
    if (sample.pinnedBy === key) talks.place(talk, member.id, { pinned: true });
    if (sample.archivedBy === key) talks.place(talk, member.id, { archived: true });
  }
  if (sample.pending) {
    const items = pending.get(owner.id) ?? [];
    const item = { id: sampleId(8, items.length + 1), conversationId: id, messageId: talk.messages.at(-1)?.id ?? null };
    pending.set(owner.id, [...items, { ...item, ...sample.pending, createdAt: new Date().toISOString() }]);
  }
}
