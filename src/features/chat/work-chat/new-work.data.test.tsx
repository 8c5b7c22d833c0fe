import { act } from '@testing-library/react-native';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { renderAppHook } from '@/core/render-app.fixture';
import { signOut } from '@/core/session/session';
import { sendDraft } from '@/features/composer/composer.data';
import { sendPayload } from '@/features/composer/composer-rules';
import { useDrafts } from '@/features/composer/drafts.data';
import { conversation } from '@/features/conversations/conversation.fixture';
import { NEW_WORK_DRAFT_ID } from '@/features/conversations/titles';
import { useNewWork } from './new-work.data';

const mockNavigation = { setParams: jest.fn() };
jest.mock('expo-router', () => ({ useNavigation: () => mockNavigation }));

test.each([
  ['stays signed in', () => {}, ['只有我知道', '还有一句']],
  ['signs out meanwhile, nothing shows to the next one', signOut, []],
])('all that is written goes to a conversation that comes late; when somebody %s', async (_, happen, texts) => {
  const calls = fakeSite({
    'POST /conversations/work': async () => {
      await happen();
      return { body: conversation({ id: 'w1', type: 'work' }) };
    },
  });
  const { result } = renderAppHook(() => useNewWork(NEW_WORK_DRAFT_ID));
  const write = (text: string) => useDrafts.getState().patch(NEW_WORK_DRAFT_ID, { text });
  const press = () =>
    sendDraft({ key: result.current.id, name: '' }, false, (...parts) => result.current.send(sendPayload(...parts)));
  await act(async () => {
    write('只有我知道');
    const sent = [press()];
    write('还有一句');
    sent.push(press());
    write('没写完');
    await Promise.all(sent);
  });
  const said = calls.filter(({ route }) => route === 'POST /conversations/w1/messages').map(({ body }) => body);
  expect(said).toEqual(texts.map((text) => ({ text })));
  expect(routesOf(calls).filter((route) => route === 'POST /conversations/work')).toHaveLength(1);
  // The site has refused both of them.
  const back = Object.entries(useDrafts.getState().drafts).map(([id, { text }]) => [id, text]);
  expect(back).toEqual(texts.length ? [['w1', [...texts, '没写完'].join('\n')]] : []);
});
