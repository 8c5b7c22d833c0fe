import { gateOf } from './gate-facts';

const passed = { privacy: true, chosen: true, suspended: false, signedIn: true };

test.each([
  ['app', {}],
  ['privacy', { privacy: false, suspended: true }],
  ['server', { chosen: false, signedIn: false }],
  ['suspended', { suspended: true }],
  ['suspended', { suspended: true, signedIn: false }],
  ['login', { signedIn: false }],
])('the gate is "%s" when of all that is to pass %j differs', (gate, facts) => {
  expect(gateOf({ ...passed, ...facts })).toBe(gate);
});
