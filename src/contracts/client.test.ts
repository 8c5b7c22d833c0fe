import { type ConsentRecord, consentInForce, hasCurrentConsent } from './client';

const NOON = '2026-10-09T12:00:00Z';
const LATER = '2026-10-09T12:00:01Z';

test.each<[boolean, Partial<ConsentRecord>]>([
  [false, {}],
  [false, { acceptedAt: null }],
  [true, { acceptedAt: NOON }],
  [true, { acceptedAt: LATER, withdrawnAt: NOON }],
  [true, { acceptedAt: '2026-10-09T12:30:00Z', withdrawnAt: '2026-10-09T20:00:00+08:00' }],
  [false, { acceptedAt: NOON, withdrawnAt: NOON }],
  [false, { acceptedAt: NOON, withdrawnAt: LATER }],
  [false, { acceptedAt: 'once', withdrawnAt: NOON }],
])('a consent is in force (%s): %j', (inForce, dates) => {
  expect(consentInForce({ kind: 'privacy', version: '2026-10-08', ...dates })).toBe(inForce);
});

test('only a consent to the version in force counts', () => {
  const consents = [{ kind: 'privacy', version: '2026-10-08', acceptedAt: NOON }];
  expect(hasCurrentConsent({ consents }, 'privacy')).toBe(true);
  expect(hasCurrentConsent({ consents }, 'ai_services')).toBe(false);
  expect(hasCurrentConsent({ consents, current: { privacy: '2027-01-01' } }, 'privacy')).toBe(false);
  expect(hasCurrentConsent({ consents, current: { ai_services: '2026-10-08' } }, 'privacy')).toBe(false);
});
