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

export const textOf = (found: Thing[]): string =>
  found
    .slice(0, 4)
    .map(({ text }) => text)
    .join('\n\n');

/** A person's own files, and those that somebody sent to one of the person's chats. */
function filesOf({ site, person, tell }: Asked): Thing[] {
  const fileOf = (id: string, title: string, place: string): Thing => {
    const name = link(title, `/files/preview?id=${id}`);
    return { id, title, text: tell(`${name}，${place}`, `${name}, ${place}`) };
  };
  const own = site
    .of(Library)
    .of(person.id)
    .map((file) => fileOf(file.id, file.name, tell('在你的文件里', 'in your files')));
  const sent = site
    .of(Talks)
    .of(person.id)
    .flatMap((talk) => {
      const { title, counterpart } = site.of(Talks).entryFor(talk, person.id);
      const chat = link(title ?? counterpart?.name ?? '', `/chat?c=${talk.id}`);
      const place = tell(`在对话${chat}里`, `in the chat ${chat}`);
      return talk.messages.flatMap(({ content }) =>
        (content.attachments ?? []).map((file) => {
          const { fileRecordId, name } = AttachmentRef.parse(file);
          return fileOf(fileRecordId, name, place);
        }),
      );
    });
  return [...own, ...sent];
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
