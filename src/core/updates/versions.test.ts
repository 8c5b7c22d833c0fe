import { compareVersions, isBelowMinimum, offeredVersion, shouldPrompt } from './versions';

test.each([
  ['1.2', '1.2.0', 0],
  ['1.10', '1.9', 1],
  ['1.2.3-beta', '1.2.3', 0],
  ['1.2.3+4', '1.2.3', 1],
  ['1.2.7b', '1.2.7', 0],
  ['1.9.9', '2', -1],
])('%s against %s', (a, b, order) => {
  expect(compareVersions(a, b)).toBe(order);
  expect(compareVersions(b, a)).toBe(order ? -order : 0);
});

test.each([
  { latest: ' 1.5.0 ', offered: '1.5.0', prompts: true },
  { latest: '1.5.0', minimum: '1.4.0', offered: '1.5.0', prompts: true },
  { latest: '1.6.0', minimum: '1.5.0', refused: true, offered: null, prompts: false },
  { latest: '1.4.0', offered: null, prompts: false },
  { latest: '  ', offered: null, prompts: false },
  { latest: null, offered: null, prompts: false },
  { latest: 2 as never, minimum: 2 as never, offered: null, prompts: false },
  { latest: '1.5.0', putOff: '1.5.0', offered: '1.5.0', prompts: false },
  { latest: '1.5.1', putOff: '1.5.0', offered: '1.5.1', prompts: true },
])(
  'what version 1.4.0 is offered: %j',
  ({ latest, minimum = null, refused = false, putOff = null, offered, prompts }) => {
    const policy = { latest: { ios: '9.0.0', android: latest }, minimum: { ios: '9.0.0', android: minimum } };
    expect(isBelowMinimum(policy, 'android', '1.4.0')).toBe(refused);
    expect(offeredVersion(policy, 'android', '1.4.0')).toBe(offered);
    expect(shouldPrompt(offered, putOff)).toBe(prompts);
  },
);

test.each([null, {}, { latest: undefined }])('a site without rules offers nothing: %j', (policy) => {
  expect(isBelowMinimum(policy, 'android', '1.4.0')).toBe(false);
  expect(offeredVersion(policy, 'android', '1.4.0')).toBeNull();
});
