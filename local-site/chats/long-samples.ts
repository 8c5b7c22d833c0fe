import type { Enterprise, Person } from '../enterprise';
import { minutesAgo } from '../moments';
import type { Talk, Talks } from './talks';

const HOUR = 60;

/** Gives a person as many conversations as somebody has after years, a new one every few hours. */
export function sampleManyTalks(talks: Talks, { people }: Enterprise, owner: Person, count: number) {
  const others = people.filter(({ id }) => id !== owner.id);
  for (let index = 0; index < count; index++) {
    const other = others[index % others.length]!;
    const type = index % 2 ? ('work' as const) : ('group' as const);
    const members = type === 'work' ? [owner.id] : [owner.id, other.id, others[(index + 1) % others.length]!.id];
    const talk = talks.open({ type, title: `项目 ${index + 1}`, ownerId: other.id }, members);
    const createdAt = minutesAgo(index * HOUR);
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
  const talk = talks.open({ type: 'direct' }, [one.id, other.id]);
  for (let index = 0; index < count; index++) {
    const createdAt = minutesAgo((count - index) * HOUR);
    const text = `${index + 1}：${REMARKS[index % REMARKS.length]}`;
    talks.append(talk, { senderType: 'user', senderId: (index % 3 ? other : one).id, content: { text }, createdAt });
  }
  for (const { id } of [one, other]) talks.read(talk, id, count);
  return talk;
}
