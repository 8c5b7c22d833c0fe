import { act } from '@testing-library/react-native';
import { renderAppHook } from '@/core/render-app.fixture';
import { useFormValues } from './form-values';

test('a text that is too long says so at its field, and keeps the form from being sent', () => {
  const begun = { title: 'Plan', note: '' };
  const { result } = renderAppHook(() => useFormValues(begun, { limits: { title: 10 }, left: { note: 'kept' } }));
  const sayings = () => [result.current.lengths.title?.hint, result.current.lengths.title?.error].map(Boolean);
  expect([result.current.isTooLong, ...sayings()]).toEqual([false, false, false]);
  act(() => result.current.change({ title: '0123456789 ' }));
  expect([result.current.isTooLong, ...sayings()]).toEqual([false, true, false]);
  act(() => result.current.change({ title: '0123456789a' }));
  expect([result.current.isTooLong, ...sayings()]).toEqual([true, false, true]);
  expect(result.current.values).toEqual({ title: '0123456789a', note: 'kept' });
});
