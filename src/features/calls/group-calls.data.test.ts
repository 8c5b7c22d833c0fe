import type { CallDto } from '@/contracts/calls';
import { groupCallOf, noteGroupCall, resetGroupCalls } from './group-calls.data';

beforeEach(resetGroupCalls);

test('an answer that was asked for before somebody left does not bring them back', () => {
  const call = { id: 'c', mode: 'group', conversationId: 'g', status: 'ongoing', createdAt: '2026-03-02T09:00:00Z' };
  const withPeople = (...names: string[]) => ({ ...call, participants: names }) as unknown as CallDto;
  const askedAt = Date.now();
  noteGroupCall(withPeople('lin', 'chen'), askedAt);
  noteGroupCall(withPeople('chen'), askedAt + 20);
  noteGroupCall(withPeople('lin', 'chen'), askedAt);
  expect(groupCallOf('g')?.participants).toEqual(['chen']);
});
