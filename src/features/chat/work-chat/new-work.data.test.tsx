import { act } from '@testing-library/react-native';
import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { renderAppHook } from '@/core/render-app.fixture';
import { signOut } from '@/core/session/session';
import { sendDraft } from '@/features/composer/composer.data';
import { sendPayload } from '@/features/composer/composer-rules';
import { useDrafts } from '@/features/composer/drafts.data';
import { conversation } from '@/features/conversations/conversation.fixture';
import { NEW_WORK_DRAFT_ID } from '@/features/conversations/titles';
import { useFirstWorkMessage } from './new-work.data';

jest.mock('expo-router', () => ({ useNavigation: () => ({ isFocused: () => false }) }));

test.each([
  ['stays signed in', () => {}, 1],
  ['signs out meanwhile, nothing shows to the next one', signOut, 0],
])('the first words go to a conversation that comes late; when somebody %s', async (_, happen, times) => {
  const calls = fakeSite({
    'POST /conversations/work': async () => {
      await happen();
      return { body: conversation({ id: 'w1', type: 'work' }) };
    },
  });
  const { result } = renderAppHook(useFirstWorkMessage);
  useDrafts.getState().patch(NEW_WORK_DRAFT_ID, { text: '只有我知道' });
  const place = { key: NEW_WORK_DRAFT_ID, name: '' };
  await act(() => sendDraft(place, false, (...parts) => result.current(sendPayload(...parts))));
  expect(routesOf(calls).filter((route) => route === 'POST /conversations/w1/messages')).toHaveLength(times);
  await act(async () => {});
  expect(Object.keys(useDrafts.getState().drafts)).toEqual(times ? ['w1'] : []);
});
