import { ApiError } from '@/core/http/client';
import { isMissing, refreshAfter, retryUnlessMissing } from './refusals';

const refusal = (status: number, code = 'ERROR') => new ApiError(code, '', status);

test.each([
  [refusal(404), true],
  [refusal(403), true],
  [refusal(410), false],
  [refusal(0, 'NETWORK'), false],
  [new Error('404'), false],
])('%s means that the object is missing: %s', (error, missing) => {
  expect(isMissing(error)).toBe(missing);
  expect([0, 1, 2].map((failures) => retryUnlessMissing(failures, error))).toEqual([!missing, !missing, false]);
});

test.each([
  ['went through', Promise.resolve('done'), 1],
  ['came too late', Promise.reject(refusal(409, 'REVISION_CONFLICT')), 1],
  ['met an ended object', Promise.reject(refusal(409, 'TERMINAL_STATE')), 1],
  ['was refused for what it said', Promise.reject(refusal(400, 'VALIDATION_FAILED')), 0],
  ['got no answer', Promise.reject(refusal(0, 'NETWORK')), 1],
])('what is shown of work is fetched anew after a write that %s', async (_, write, times) => {
  const refresh = jest.fn();
  await refreshAfter(write, refresh).catch(() => {});
  expect(refresh).toHaveBeenCalledTimes(times);
});
