import { AttachmentRef } from '@/contracts/conversations';
import { Talks } from '../../chats/talks';
import { Library } from '../../files/library';
import { bestOf, peopleIn } from '../names';
import { link, listed } from '../wording';
import type { Question } from './question';

type Found = { name: string; id: string; place: string };

/** Where a file is: among one's own, or in the chat to which somebody sent it. */
export function whereIsFile({ site, person, words, tell }: Question): string | undefined {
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
  const found = bestOf([...own, ...sent], words, ({ name }) => name);
  if (!found.length) return undefined;
  return listed(
    tell('找到了：', 'Here it is:'),
    found.slice(0, 3).map(({ id, name, place }) => `${link(name, `/files/preview?id=${id}`)}${place}`),
  );
}

/** Who somebody is, or who does something. */
export function whoIs({ site, person, words, tell }: Question): string | undefined {
  const { enterprise } = site;
  const others = enterprise.people.filter((one) => one !== person && one.status === 'active');
  const { named } = peopleIn(words, others);
  const isAboutHead = /上级|上司|领导|老板|主管|\b(my (manager|boss)|i report)\b/i.test(words);
  const head = isAboutHead && enterprise.headOf(person);
  const found = head
    ? [head]
    : named.length
      ? named
      : bestOf(others, words.replace(/负责/, ''), ({ department, position }) => `${department} ${position}`);
  const lines = found.map(({ name, department, position, email }) =>
    tell(`**${name}**：${department}，${position}，${email}`, `**${name}**: ${department}, ${position}, ${email}`),
  );
  return lines.length ? lines.join('\n\n') : undefined;
}
