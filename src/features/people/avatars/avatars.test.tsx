import { act, screen } from '@testing-library/react-native';
import { Image } from 'expo-image';
import { queryClient } from '@/core/query/query-client';
import { renderApp } from '@/core/render-app.fixture';
import { sessionKey } from '@/core/session/session';
import { setToken } from '@/core/site/token';
import { getSocket } from '@/core/socket/socket';
import { PERSON_AVATARS_KEY } from '../avatars.data';
import { AssistantAvatar } from './assistant-avatar';
import { PersonAvatar } from './person-avatar';
import { RoundPicture } from './round-picture';

const pictures = () => screen.UNSAFE_queryAllByType(Image);
const addresses = () =>
  pictures().map(({ props }) => new URL(props.source.uri).pathname + new URL(props.source.uri).search);

const initial = () => screen.getByText('远', { includeHiddenElements: true });

const connect = () => {
  for (const connected of getSocket().listeners('connect')) connected();
};

beforeEach(async () => {
  await setToken('secret');
  queryClient.setQueryData(sessionKey, { employeeId: 'lin', assistantId: 'mine', assistantAvatarFileId: null });
  queryClient.setQueryData(PERSON_AVATARS_KEY, { items: [{ id: 'chen', fileId: 'f1' }] });
});

test('a photo is looked up unless the caller knows that there is none', () => {
  renderApp(<PersonAvatar employeeId="chen" name="陈志远" />);
  expect(addresses()).toEqual(['/api/v1/employees/chen/avatar?v=f1']);
  screen.rerender(<PersonAvatar employeeId="chen" fileId={null} name="陈志远" />);
  expect(addresses()).toEqual([]);
  expect(initial()).toBeTruthy();
});

test('a photo is asked for in the name of whoever has signed in last', async () => {
  renderApp(<PersonAvatar employeeId="chen" name="陈志远" />);
  const token = () => pictures()[0]?.props.source.headers.Authorization;
  expect(token()).toBe('Bearer secret');
  await act(() => setToken('newer'));
  expect(token()).toBe('Bearer newer');
});

test('a photo that fails gives way to the initial, until there is a new one', () => {
  renderApp(<PersonAvatar employeeId="chen" fileId="f1" name="陈志远" />);
  act(() => pictures()[0]?.props.onError());
  expect(initial()).toBeTruthy();
  screen.rerender(<PersonAvatar employeeId="chen" fileId="f2" name="陈志远" />);
  expect(addresses()).toEqual(['/api/v1/employees/chen/avatar?v=f2']);
});

test.each([
  ['a colleague', <PersonAvatar key="" employeeId="chen" fileId="f1" name="陈志远" />],
  ['the own assistant', <AssistantAvatar key="" />],
  ['oneself', <RoundPicture key="" size={64} source={{ uri: 'https://a.example/me' }} />],
])('the picture of %s that failed without a line comes with the next one', async (_, avatar) => {
  queryClient.setQueryData(sessionKey, { employeeId: 'lin', assistantId: 'mine', assistantAvatarFileId: 'f2' });
  renderApp(avatar);
  act(() => pictures()[0]?.props.onError());
  expect(pictures()).toHaveLength(0);
  await act(async () => connect());
  expect(pictures()).toHaveLength(1);
});

test('a photo that fails as the line comes back leaves no empty circle', () => {
  renderApp(<PersonAvatar employeeId="chen" fileId="f1" name="陈志远" />);
  const { onError } = pictures()[0]!.props;
  act(() => {
    onError();
    connect();
  });
  expect(initial()).toBeTruthy();
});

test('the picture that an assistant lacks is asked for once, and that of the own one never', () => {
  renderApp(<AssistantAvatar assistantId="mine" />);
  expect(addresses()).toEqual([]);
  screen.rerender(<AssistantAvatar assistantId="other" />);
  expect(addresses()).toEqual(['/api/v1/assistants/other/avatar']);
  act(() => pictures()[0]?.props.onError());
  screen.unmount();
  renderApp(<AssistantAvatar assistantId="other" />);
  expect(addresses()).toEqual([]);
});

test.each(['..', '\uD83D'])('an assistant with the odd id %j is still drawn', (assistantId) => {
  renderApp(<AssistantAvatar assistantId={assistantId} />);
  expect(screen.toJSON()).not.toBeNull();
});
