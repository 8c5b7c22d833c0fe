import { act } from '@testing-library/react-native';
import { renderAppHook } from '@/core/render-app.fixture';
import { useFormValues } from './form-values';

test('a text that is too long says so at its field, and keeps the form from being sent', () => {
  const begun = { title: 'Plan', note: '' };
  const left = { mine: { note: 'kept' }, over: { note: '' } };
  const { result } = renderAppHook(() => useFormValues(begun, { limits: { title: 10 }, left }));
  const sayings = () => [result.current.notes.title?.hint, result.current.notes.title?.error].map(Boolean);
  expect([result.current.isTooLong, ...sayings()]).toEqual([false, false, false]);
  act(() => result.current.change({ title: '0123456789 ' }));
  expect([result.current.isTooLong, ...sayings()]).toEqual([false, true, false]);
  act(() => result.current.change({ title: '0123456789a' }));
  expect([result.current.isTooLong, ...sayings()]).toEqual([true, false, true]);
  expect(result.current.values).toEqual({ title: '0123456789a', note: 'kept' });
});

const meeting = { title: 'Plan', agenda: 'old', guests: ['a', 'b'] };

/** A form for the meeting, and what another device makes of that. */
function open(left?: Parameters<typeof useFormValues>[1]) {
  const { result, rerender } = renderAppHook((now: typeof meeting) => useFormValues(now, left), meeting);
  return {
    change: (some: Partial<typeof meeting>) => act(() => result.current.change(some)),
    send: () => act(() => result.current.holdSent()),
    elsewhere: (some: Partial<typeof meeting>) => rerender({ ...meeting, ...some }),
    shown: () => {
      const { changes, notes } = result.current;
      return { changes, newer: notes.agenda?.newer };
    },
  };
}

test('words that take the place of newer ones are seen beside them, also when they were left from before', () => {
  for (const left of [undefined, { left: { mine: { agenda: 'mine' }, over: { agenda: 'old' } } }]) {
    const form = open(left);
    if (!left) form.change({ agenda: 'mine' });
    expect(form.shown()).toEqual({ changes: { agenda: 'mine' }, newer: undefined });
    form.elsewhere({ title: 'Other', agenda: 'theirs' });
    form.change({ agenda: 'mine!' });
    expect(form.shown()).toEqual({ changes: { agenda: 'mine!' }, newer: 'theirs' });
  }
});

test('what has arrived of one’s own, though its answer was lost, is nobody else’s', () => {
  const form = open();
  form.change({ agenda: 'mine' });
  form.send();
  form.change({ agenda: 'mine!' });
  form.elsewhere({ agenda: 'mine' });
  expect(form.shown()).toEqual({ changes: { agenda: 'mine!' }, newer: undefined });
});

test('guests whom two people add and take away all count', () => {
  const form = open();
  form.change({ guests: ['b', 'c'] });
  form.elsewhere({ guests: ['a', 'b', 'd'] });
  expect(form.shown().changes).toEqual({ guests: ['b', 'd', 'c'] });
  form.change({ guests: ['b', 'c'] });
  expect(form.shown().changes).toEqual({ guests: ['b', 'c'] });
});
