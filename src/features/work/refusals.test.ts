import { ApiError } from '@/core/http/client';
import { refreshAfter, retryUnlessMissing } from './refusals';

const refusal = (status: number, code = 'ERROR') => new ApiError(code, '', status);

test.each([
  [refusal(404), [false, false, false]],
  [refusal(0, 'NETWORK'), [true, true, false]],
])('%s is tried again: %s', (error, tries) => {
  expect([0, 1, 2].map((failures) => retryUnlessMissing(failures, error))).toEqual(tries);
});

test.each([
  ['went through', Promise.resolve('done'), 1],
  ['came too late', Promise.reject(refusal(409, 'REVISION_CONFLICT')), 1],
  ['met an ended object', Promise.reject(refusal(409, 'TERMINAL_STATE')), 1],
  ['isn’t for this person any more', Promise.reject(refusal(403, 'FORBIDDEN')), 1],
  ['was refused for what it said', Promise.reject(refusal(400, 'VALIDATION_FAILED')), 0],
  ['got no answer', Promise.reject(refusal(0, 'NETWORK')), 1],
])('what is shown of work is fetched anew after a write that %s', async (_, write, times) => {
  const refresh = jest.fn();
  await refreshAfter(write, refresh).catch(() => {});
  expect(refresh).toHaveBeenCalledTimes(times);
});
