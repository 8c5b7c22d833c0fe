import { Talks } from '../chats/talks';
import { InProcessSite } from '../in-process';
import { Cards } from './cards';
import { defaultMailbox } from './mails';

test('a batch waits for its mails, and counts the one that is refused', async () => {
  const site = new InProcessSite();
  const cards = site.of(Cards);
  cards.mails.takesMs = 0;
  cards.mails.refusal = '收件人不存在';
  const lin = site.enterprise.named('lin');
  const mail = { to: '陈志远', subject: '场地', body: '定了', accountId: defaultMailbox(lin) };
  const talk = site.of(Talks).withAssistant(lin);
  const draftIds = ['一', '二'].map(
    (title) => cards.propose(talk, lin, { objectType: 'email', title, mail: { ...mail } }).id,
  );
  const answer = await site.ask(lin, 'POST', '/intents/confirm-batch', { draftIds, actionId: 'a' });
  expect(answer).toMatchObject({
    confirmed: 1,
    failed: 1,
    results: [{ ok: false, error: '发送失败：收件人不存在' }, { ok: true }],
  });
  expect(site.ask(lin, 'GET', `/intents/drafts/${draftIds[1]}`)).toMatchObject({ status: 'confirmed' });
});
