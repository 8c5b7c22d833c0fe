import { Converter as toTraditional } from 'opencc-js/cn2t';
import { Converter as toSimplified } from 'opencc-js/t2cn';
import { loadCatalogues } from '@/i18n/catalogues';
import { createTranslator } from '@/i18n/translator';
import { matchLocale } from '@/i18n/ui-locale';

type Convert = (text: string) => string;

/** Its dictionaries take a moment, which nobody should wait for at the start. */
function onceUsed(make: () => Convert): Convert {
  let convert: Convert | undefined;
  return (text) => {
    convert ??= make();
    return convert(text);
  };
}

const traditionalOf = onceUsed(() => toTraditional({ from: 'cn', to: 'hk' }));

/** The same characters in the other script, one for one: what the assistant reads. */
export const simplified = onceUsed(() => toSimplified({ from: 'hk', to: 'cn' }));

/** In which script a text is written; none where both write it alike. */
export function scriptOf(text: string): 'zh-Hans' | 'zh-Hant' | undefined {
  if (simplified(text) !== text) return 'zh-Hant';
  return traditionalOf(text) === text ? undefined : 'zh-Hans';
}

const ENGLISH = /\b(about|and|are|at|by|do|does|for|from|how|is|me|my|on|the|to|what|when|where|who|with)\b/i;

/** Many an English sentence names somebody in Chinese. */
export const isEnglish = (text: string): boolean =>
  ENGLISH.test(text) || (!/\p{Script=Han}/u.test(text) && /[a-z]/i.test(text));

/** A text in traditional characters; people, and what stands in brackets, such as a file, stay as they are called. */
export function traditional(text: string, people: readonly { name: string }[] = []): string {
  const names = new RegExp(`(${['\\[[^\\]]*\\]', '「[^」]*」', ...people.map(({ name }) => name)].join('|')})`);
  const parts = text.split(names).map((part, index) => (index % 2 ? part : traditionalOf(part)));
  return parts.join('');
}

/** Takes the one of two texts that whoever asked can read. */
export type Tell = <Text>(chinese: Text, english: Text) => Text;

export const answering =
  (asked: string): Tell =>
  (chinese, english) =>
    isEnglish(asked) ? english : chinese;

/** A text that the site writes, in the language that a caller asks for. */
export function inLanguage(acceptLanguage: string | undefined, text: string): string {
  const locale = matchLocale(`${acceptLanguage ?? ''},zh`.split(','));
  if (locale === 'zh-Hans') return text;
  const { server, interface: shared } = loadCatalogues[locale]();
  return createTranslator(server, shared).trMessage(text);
}
