import { Talks } from '../chats/talks';
import { InProcessSite } from '../in-process';
import { Spaces } from './spaces';

test.each([
  ['哪些任务晚了？', /^有 1 项任务逾期：\n\n- \[设计注册流程\].*：宋雨桐，80%/],
  ['宋雨桐在做什么？', /^宋雨桐手上的任务：\n\n- \[设计注册流程\]/],
  ['新首頁誰在做？', /^\[开发新首页\].*：何俊杰，65%/],
  ["What's next?", /^Next:\n\n- \[设计注册流程\](.*\n)+\nAfter that comes “上线”: 迁移旧链接, 上线检查\.$/],
  ['收到，谢谢', /^不客气/],
  ['When is the deadline?', /^“官网改版” is to be finished by /],
  ['Can you move the deadline?', /^I can't do that for you, .*\/projects\/.*tab=plan/],
  ['我们到哪一步了？', /^「官网改版」完成了 67%：6 项任务里有 2 项已结束，1 项逾期。/],
])('the manager of a space knows its plan: %s', async (text, answer) => {
  jest.useFakeTimers();
  const site = new InProcessSite();
  site.of(Spaces);
  const song = site.enterprise.named('song');
  const talk = site
    .of(Talks)
    .of(song.id)
    .find(({ type, title }) => type === 'project' && title === '官网改版')!;
  site.ask(song, 'POST', `/conversations/${talk.id}/messages`, { text });
  await jest.runAllTimersAsync();
  expect(talk.messages.at(-1)?.content.text).toMatch(answer);
});

test.each([
  ['Summer party', /^Hello everybody/, 'By June 30', 'Agree on the goal', /-06-30T/],
  ['夏日聚会', /^大家好/, '6月30日前', '明确范围', /-06-30T/],
])('the manager of %s speaks its language, and takes the day it is told', async (name, hello, answer, stage, end) => {
  jest.useFakeTimers();
  const site = new InProcessSite();
  site.of(Spaces);
  const lin = site.enterprise.named('lin');
  const { id } = site.ask(lin, 'POST', '/projects', { name }) as { id: string };
  await jest.runAllTimersAsync();
  const talk = site
    .of(Talks)
    .of(lin.id)
    .find(({ projectId }) => projectId === id)!;
  expect(talk.messages[0]?.content.text).toMatch(hello);
  site.ask(lin, 'POST', `/conversations/${talk.id}/messages`, { text: answer });
  await jest.runAllTimersAsync();
  const space = site.ask(lin, 'GET', `/projects/${id}`) as { plannedEndAt: string };
  expect(space.plannedEndAt).toMatch(end);
  expect(JSON.stringify(site.ask(lin, 'GET', `/projects/${id}/plans`))).toContain(stage);
});
