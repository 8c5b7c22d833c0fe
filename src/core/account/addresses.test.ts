import { forgotPasswordUrl, isLegalDoc, LANDING_ORIGINS as landing, landingUrl, legalUrl } from './addresses';

test('addresses lead to the maker for the region and to the site for its passwords', () => {
  expect(landingUrl('en', 'download', 'cn')).toBe(`${landing.cn}/en/download`);
  expect(landingUrl('fr', '/support')).toBe(`${landing.hk}/zh-Hans/support`);
  expect(legalUrl('zh-Hant', 'ai-services')).toBe(`${landing.hk}/zh-Hant/legal/ai-services`);
  expect(forgotPasswordUrl('https://work.example//')).toBe('https://work.example/forgot-password');
  expect(['terms', 'toString', 1].map(isLegalDoc)).toEqual([true, false, false]);
});
