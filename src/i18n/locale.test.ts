import { storage } from '@/platform/storage';
import { getChosenLocale, getLocale, loadLocale, setLocale, t, tLines, tText } from './locale';
import { matchLocale } from './ui-locale';

const device = (...tags: string[]) => jest.replaceProperty(navigator, 'languages', tags);

beforeAll(() => Object.defineProperty(globalThis, 'navigator', { value: { languages: [] }, configurable: true }));
afterEach(() => jest.restoreAllMocks());

test.each([
  [['fr-FR', 'zh-Hant-TW', 'en-US'], 'zh-Hant'],
  [['en-GB', 'zh-CN'], 'en'],
  [['zh-SG'], 'zh-Hans'],
  [['zh-MO'], 'zh-Hant'],
  [['zh-Hans-HK'], 'zh-Hant'],
  [['ja-JP'], 'en'],
  [[], 'en'],
])('a device that prefers %j shows %s', (tags, locale) => expect(matchLocale(tags)).toBe(locale));

test('a choice holds at once, is kept, and can be given back to the device', async () => {
  device('zh-HK');
  const written = setLocale('en');
  expect([getLocale(), t('我的')]).toEqual(['en', 'Me']);
  await written;
  expect(await storage.get('vl.locale')).toBe('en');

  await setLocale(null);
  expect([getLocale(), getChosenLocale(), t('照片')]).toEqual(['zh-Hant', null, '相片']);
  expect(await storage.get('vl.locale')).toBeNull();
});

test('only a stored choice that is a language of the app counts', async () => {
  await setLocale('zh-Hans');
  await storage.set('vl.locale', 'EN');
  expect(await loadLocale()).toBe('zh-Hans');
  await storage.set('vl.locale', 'en');
  expect(await loadLocale()).toBe('en');
  expect(getChosenLocale()).toBe('en');
});

test('a device that stores nothing still switches', async () => {
  jest.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new Error('full');
  });
  await setLocale('zh-Hant');
  expect(getLocale()).toBe('zh-Hant');
});

test('texts of the site that are missing show as nothing', async () => {
  await setLocale('en');
  expect([tText(null), tText(undefined), tText(''), tLines(null)]).toEqual(['', '', '', '']);
});
