import { Talks } from '../chats/talks';
import { sampleId } from '../company';
import { InProcessSite } from '../in-process';
import { Assistant } from './assistant';

test('a family acts when the assistant is asked in plain words', async () => {
  jest.useFakeTimers();
  const site = new InProcessSite();
  const lin = site.enterprise.named('lin');
  const talk = site.of(Talks).get(sampleId('conversation', 'lin'), lin.id);
  const booked: string[] = [];
  site.of(Assistant).when(/订.*会议室/, ({ person, text }) => {
    booked.push(`${person.name}：${text}`);
    return { text: '三号会议室订好了。', roomId: '3' };
  });

  site.ask(lin, 'POST', `/conversations/${talk.id}/messages`, { text: '你好，订一间会议室' });
  expect(site.ask(lin, 'GET', '/conversations/assistant')).toMatchObject({ lastMessagePreview: '你好，订一间会议室' });
  await jest.runAllTimersAsync();
  expect(booked).toEqual(['林晓雯：你好，订一间会议室']);
  expect(talk.messages.at(-1)).toMatchObject({
    senderId: lin.assistantId,
    content: { text: '三号会议室订好了。', roomId: '3' },
    generation: { status: 'complete' },
  });
});
