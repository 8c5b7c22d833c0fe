import type { ConversationSearchDto } from '@/contracts/conversations';
import type { LibraryFileDto } from '@/contracts/files';
import type { MeetingDto } from '@/contracts/meetings';
import { Library } from '../files/library';
import { InProcessSite } from '../in-process';
import { Meetings } from '../meetings/meetings';
import { Talks } from './talks';

test('who half remembers something finds it: by a file, across bold marks, and by its new name', () => {
  const site = new InProcessSite();
  site.of(Meetings);
  const [lin, tang] = [site.enterprise.named('lin'), site.enterprise.named('tang')];
  const talk = site.of(Talks).between(lin, tang);
  const { id: fileRecordId } = site
    .of(Library)
    .add({ ownerId: tang.id, name: '访谈录音稿.txt', data: Buffer.from('一') });
  const attachments = [{ fileRecordId, name: '访谈录音稿.txt', size: 3 }];
  site.ask(tang, 'POST', `/conversations/${talk.id}/messages`, { text: '见附件，**八位客户**都谈过了', attachments });

  const times = { startAt: '2030-03-01T09:00:00+08:00', endAt: '2030-03-01T10:00:00+08:00' };
  const plan = { title: '访谈会', ...times, participantIds: [tang.id], actionId: 'a' };
  const { id, revision } = site.ask(lin, 'POST', '/meetings', plan) as MeetingDto;
  site.ask(lin, 'PATCH', `/meetings/${id}`, { title: '复盘小结', expectedRevision: revision, actionId: 'b' });

  const found = (words: string) => {
    const answer = site.ask(
      lin,
      'GET',
      `/conversations/search?q=${encodeURIComponent(words)}`,
    ) as ConversationSearchDto;
    return answer.messages.filter((hit) => hit.id === talk.id).map(({ snippet }) => snippet);
  };
  expect(found('录音稿')).toEqual(['访谈录音稿.txt']);
  expect(found('客户都谈')).toEqual(['见附件，八位客户都谈过了']);
  expect(found('复盘小结')).toEqual(['复盘小结']);
  const received = site.ask(lin, 'GET', '/files?source=received') as LibraryFileDto[];
  expect(received[0]?.name).toBe('访谈录音稿.txt');
});
