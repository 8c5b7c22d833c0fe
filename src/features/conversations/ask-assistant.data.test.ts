import { fakeSite, routesOf } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { useToast } from '@/ui/toast';
import { askAssistantToSchedule } from './ask-assistant.data';
import { conversation } from './conversation.fixture';
import { conversationsKey } from './conversations.data';

const opened: string[] = [];
const mockPush = (place: string) => void opened.push(place);
jest.mock('expo-router', () => ({ router: { push: (place: string) => mockPush(place) } }));

afterEach(() => {
  queryClient.clear();
  opened.length = 0;
});

test('opens the chat with the assistant with the beginning of a sentence, also without a line', async () => {
  const calls = fakeSite({ 'GET /conversations/assistant': { body: { id: 'asked' } } });
  await askAssistantToSchedule();
  queryClient.setQueryData(conversationsKey, [conversation({ id: 'known', type: 'assistant' })]);
  await askAssistantToSchedule();
  expect(routesOf(calls)).toEqual(['GET /conversations/assistant']);
  const compose = encodeURIComponent('帮我安排一个日程： ');
  expect(opened).toEqual([`/chat/asked?compose=${compose}`, `/chat/known?compose=${compose}`]);
});

test('tells why the chat doesn’t open', async () => {
  fakeSite({ 'GET /conversations/assistant': { status: 503, body: { message: '站点维护中' } } });
  await askAssistantToSchedule();
  expect(useToast.getState().message).toBe('站点维护中');
  expect(opened).toEqual([]);
});
