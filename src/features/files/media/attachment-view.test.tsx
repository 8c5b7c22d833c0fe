import { act, fireEvent, screen } from '@testing-library/react-native';
import { Image } from 'expo-image';
import { StyleSheet } from 'react-native';
import { fakeSite } from '@/core/http/fake-site.fixture';
import { queryClient } from '@/core/query/query-client';
import { renderApp } from '@/core/render-app.fixture';
import { sessionKey } from '@/core/session/session';
import { setToken } from '@/core/site/token';
import { getSocket } from '@/core/socket/socket';
import { AttachmentView } from './attachment-view';

const poster = { fileRecordId: 'f1', name: 'poster.png', size: 9 };
const picture = () => screen.UNSAFE_getByType(Image).props;
const fail = () => act(() => picture().onError());
const shape = () => StyleSheet.flatten(screen.getByRole('button').props.style);

beforeEach(async () => {
  await setToken('secret');
  queryClient.setQueryData(sessionKey, { employeeId: 'lin' });
});

test('a picture that fails is tried again by itself, then at a tap', () => {
  renderApp(<AttachmentView attachment={poster} />);
  expect(new URL(picture().source.uri).pathname).toBe('/api/v1/files/f1/image');
  fail();
  fail();
  fireEvent.press(screen.getByText('图片加载失败，点击重试'));
  fail();
  expect(screen.getByText('图片加载失败，点击重试')).toBeTruthy();
});

const connect = () =>
  act(async () => {
    for (const connected of getSocket().listeners('connect')) connected();
  });

test('a picture that failed without a line comes by itself with the next one', async () => {
  renderApp(<AttachmentView attachment={poster} />);
  fail();
  fail();
  await connect();
  expect(picture().source.uri).toContain('/f1/image');
});

test('so does what belongs to a video', async () => {
  const clip = { fileRecordId: 'f3', name: 'clip.mp4', size: 9 };
  const route = 'GET /files/f3/video-meta?u=lin';
  fakeSite({ [route]: { status: 400 } });
  renderApp(<AttachmentView attachment={clip} />);
  await screen.findByRole('button', { name: '播放' });
  expect(screen.UNSAFE_queryByType(Image)).toBeNull();
  fakeSite({ [route]: { body: { durationMs: 61_000, width: 640, height: 360 } } });
  await connect();
  expect(await screen.findByText('1:01')).toBeTruthy();
  fail();
  await connect();
  expect(picture().source.uri).toContain('/f3/poster');
});

test('a picture that was seen before takes its place at once', () => {
  renderApp(<AttachmentView attachment={poster} />);
  expect(shape()).toMatchObject({ width: 200, aspectRatio: 4 / 3 });
  act(() => picture().onLoad({ source: { width: 100, height: 1000 } }));
  screen.unmount();
  renderApp(<AttachmentView attachment={poster} />);
  expect(shape()).toMatchObject({ width: 96, aspectRatio: 1 / 3 });
});

test('a file of which nothing is known can still be opened', () => {
  renderApp(<AttachmentView attachment={{ fileRecordId: 'f2' }} />);
  expect(screen.getByRole('button')).toHaveTextContent('FILE普通文件');
});
