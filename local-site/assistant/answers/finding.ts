import { AttachmentRef } from '@/contracts/conversations';
import { Talks } from '../../chats/talks';
import type { Person } from '../../enterprise';
import { Library } from '../../files/library';
import { link } from '../../words/wording';
import { type Asked, othersOf } from '../topic';
import { allEntries, whenText } from './calendar';
import { openTasksOf, spacesOf, taskText } from './work';

/** Something that a question may name. */
export type Thing = { id: string; title: string; at?: string; isMeeting?: boolean; text: string };

export const textOf = (found: Thing[]): string => [...new Set(found.map(({ text }) => text))].slice(0, 4).join('\n\n');

/** A person's own files, and those that somebody sent to one of the person's chats. */
function filesOf({ site, person, tell }: Asked): Thing[] {
  const talks = site.of(Talks);
  const own = site.of(Library).of(person.id);
  const sent = talks.of(person.id).flatMap((talk) => {
    const { title, counterpart } = talks.entryFor(talk, person.id);
    const chat = link(title ?? counterpart?.name ?? '', `/chat?c=${talk.id}`);
    const files = talk.messages.flatMap(({ content }) => AttachmentRef.array().parse(content.attachments ?? []));
    return files.map(({ fileRecordId: id, name }) => ({
      id,
      name,
      place: tell(`在对话${chat}里`, `in the chat ${chat}`),
    }));
  });
  const all = [...own.map(({ id, name }) => ({ id, name, place: tell('在你的文件里', 'in your files') })), ...sent];
  return all.map(({ id, name: title, place }) => {
    return { id, title, text: link(title, `/files/preview?id=${id}`) + tell('，', ', ') + place };
  });
}

/** Who somebody is, with the way to the chat. */
export function personOf(one: Person, { site, person, tell }: Asked): Thing {
  const { id, name: title, department, position, email } = one;
  const talk = site.of(Talks).ofBoth(person, one);
  const name = talk ? link(title, `/chat?c=${talk.id}`) : `**${title}**`;
  const facts = [department, position, email];
  return { id, title, text: tell(`${name}：${facts.join('，')}`, `${name}: ${facts.join(', ')}`) };
}

/** Who else works here: found by the department, by the position, or by both. */
export const colleagues = (question: Asked): Thing[] =>
  othersOf(question).flatMap((one) => {
    const { department, position } = one;
    return [department, position, department + position].map((title) => ({ ...personOf(one, question), title }));
  });

/** All that has a name, with what one may want to know of it: when, where, who, how far. */
export const things = (question: Asked): Thing[] => [
  ...allEntries(question).map((item) => {
    const { id, sourceMeetingId, title, startAt: at } = item;
    return { id: sourceMeetingId ?? id, title, at, isMeeting: !!sourceMeetingId, text: whenText(item, question) };
  }),
  ...openTasksOf(question).map((task) => ({ id: task.id, title: task.title, text: taskText(task, question) })),
  ...filesOf(question),
  ...spacesOf(question),
];
