import { AttachmentRef } from '@/contracts/conversations';
import { Talks } from '../../chats/talks';
import { Library } from '../../files/library';
import { bestOf, peopleIn } from '../../words/names';
import { othersOf, type Question } from '../../words/question';
import { link, listed } from '../../words/wording';
import { heldMeetings, whatIsAhead, whenText } from './calendar';
import { openTasksOf, taskText } from './work';

type Found = { name: string; id: string; place: string };

/** A person's own files, and those that somebody sent to one of the person's chats. */
function filesOf({ site, person, tell }: Question): Found[] {
  const own = site
    .of(Library)
    .of(person.id)
    .map(({ id, name }): Found => ({ id, name, place: tell('，在你的文件里', ', in your files') }));
  const sent = site
    .of(Talks)
    .of(person.id)
    .flatMap((talk) => {
      const { title, counterpart } = site.of(Talks).entryFor(talk, person.id);
      const chat = link(title ?? counterpart?.name ?? '', `/chat?c=${talk.id}`);
      const place = tell(`，在对话${chat}里`, `, in the chat ${chat}`);
      return talk.messages.flatMap(({ content }) =>
        (content.attachments ?? []).map((file): Found => {
          const { fileRecordId: id, name } = AttachmentRef.parse(file);
          return { id, name, place };
        }),
      );
    });
  return [...own, ...sent];
}

const fileText = ({ id, name, place }: Found): string => `${link(name, `/files/preview?id=${id}`)}${place}`;

export function whereIsFile(question: Question): string | undefined {
  const found = bestOf(filesOf(question), question.words, ({ name }) => name);
  return found.length ? listed(question.tell('找到了：', 'Here it is:'), found.slice(0, 3).map(fileText)) : undefined;
}

/** All that a sentence names, whatever it is. */
export function whatIsNamed(question: Question): string[] {
  const things = [
    ...[...whatIsAhead(question), ...heldMeetings(question)].map((item) => ({
      title: item.title,
      text: whenText(item, question),
    })),
    ...openTasksOf(question).map((task) => ({ title: task.title, text: taskText(task, question) })),
    ...filesOf(question).map((file) => ({ title: file.name, text: fileText(file) })),
  ];
  const found = bestOf(things, question.time.rest, ({ title }) => title);
  // Of what comes again, the next one.
  return found
    .filter((one, index) => found.findIndex(({ title }) => title === one.title) === index)
    .map(({ text }) => text)
    .slice(0, 4);
}

/** Who somebody is, or who does something. */
export function whoIs(question: Question): string | undefined {
  const { site, person, words, tell } = question;
  const others = othersOf(question);
  const { named } = peopleIn(words, others);
  const isAboutHead = /上级|上司|领导|老板|主管|\b(my (manager|boss)|i report)\b/i.test(words);
  const head = isAboutHead && site.enterprise.headOf(person);
  const found = head
    ? [head]
    : named.length
      ? named
      : bestOf(others, words.replace(/负责/, ''), ({ department, position }) => `${department} ${position}`);
  const lines = found.map((one) => {
    const talk = site.of(Talks).ofBoth(person, one);
    const name = talk ? link(one.name, `/chat?c=${talk.id}`) : `**${one.name}**`;
    const facts = [one.department, one.position, one.email];
    return tell(`${name}：${facts.join('，')}`, `${name}: ${facts.join(', ')}`);
  });
  return lines.length ? lines.join('\n\n') : undefined;
}
