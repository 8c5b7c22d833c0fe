import { ApiError } from './client';
import { isMissing, isOvertaken, isRefused, isUnanswered, isUnknown } from './failures';

const KINDS = { isUnanswered, isRefused, isMissing, isUnknown, isOvertaken };

test.each([
  [new ApiError('NETWORK', '', 0), ['isUnanswered']],
  // A gateway that lost the site: the work may be done behind it.
  [new ApiError('INTERNAL', '', 502), ['isUnanswered']],
  // Its own page, in place of what the site would say.
  [new ApiError('INTERNAL', '', 403), ['isUnanswered']],
  [new ApiError('ERROR', '', 403), ['isRefused']],
  [new ApiError('SITE_SUSPENDED', '', 403), ['isRefused']],
  [new ApiError('VALIDATION_FAILED', '', 400), ['isRefused']],
  [new ApiError('FORBIDDEN', '', 403), ['isRefused', 'isMissing']],
  [new ApiError('NOT_FOUND', '', 404), ['isRefused', 'isMissing', 'isUnknown']],
  [new ApiError('REVISION_CONFLICT', '', 409), ['isRefused', 'isOvertaken']],
  [new ApiError('TERMINAL_STATE', '', 409), ['isRefused', 'isOvertaken']],
  [new Error('404'), []],
])('%j is one of %j', (error, kinds) => {
  const found = Object.entries(KINDS).filter(([, isOne]) => isOne(error));
  expect(found.map(([name]) => name)).toEqual(kinds);
});
