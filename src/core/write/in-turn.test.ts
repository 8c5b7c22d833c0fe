import { fakeSite } from '@/core/http/fake-site.fixture';
import { signIn } from '@/core/session/session';
import { inTurn } from './in-turn';

test('what still waits for its turn is not sent in the name of whoever signs in next', async () => {
  fakeSite({ 'POST /auth/login': { body: { session: { employeeId: 'chen' }, token: 'token' } } });
  const sent: string[] = [];
  let answer = () => {};
  const first = inTurn(
    'space',
    () =>
      new Promise<void>((done) => {
        answer = done;
      }),
  );
  const waiting = inTurn('space', async () => sent.push('of the last person'));
  await signIn('chen@example.com', 'x');
  await inTurn('space', async () => sent.push('of the next one'));
  answer();
  await first;
  await expect(waiting).rejects.toThrow();
  expect(sent).toEqual(['of the next one']);
});
