import { sentence } from './sentence';

test('a parameter stands as it is, even when it looks like a placeholder', () => {
  expect(sentence('{a}、{b}')({ a: '{b}', b: '$&' })).toBe('{b}、$&');
});
