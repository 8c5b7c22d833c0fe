import { choosePlural, fill, type Params } from './fill';
import { createTemplateIndex, match, type Template } from './templates';

/** Simplified Chinese texts with their translations, in the order that decides between equally telling templates. */
export type Catalogue = ReadonlyMap<string, string>;

export type Translator = {
  /** A text of our own, looked up exactly, with its values filled in. */
  tr: (key: string, params?: Params) => string;
  /** A text that the site wrote, with its values already in it. */
  trMessage: (text: string, options?: { trusted?: boolean }) => string;
  /** The same for a text of several lines, list markers and outer blanks kept. */
  trLines: (text: string) => string;
};

const MESSAGE_CACHE_LIMIT = 5000;
/** The site puts no more texts into each other; somebody else may write "发送失败：" thousands of times in a row. */
const MOST_NESTED = 5;

/** Places whose value is itself a text of the site; every other value is shown as it was sent. */
const NESTED_PLACEHOLDERS = new Set(
  (
    'error detail progress decision leadLabel periodLabel label actorName manager managerName ' +
    'worker fromWorker toWorker executorName appName'
  ).split(' '),
);

/** Places that hold several names. Each language lists them in its own way. */
const LISTS = new Set(['members', 'names', 'emails']);
const BETWEEN = '、';

const CHINESE = /[\u4e00-\u9fff]/;
const DIGITS = /^[0-9]+$/;
/** The blanks before a line's text, with one list or quote marker. */
const LIST_LINE_START = /^\s*(?:[-*+•]\s+|[0-9]+[.)、]\s*|>\s*)?/;

/** Translates into one language; `exact` is asked after the catalogue for whole texts of the site. */
export function createTranslator(catalogue: Catalogue, exact?: Catalogue): Translator {
  const cache = { trusted: new Map<string, string>(), plain: new Map<string, string>() };
  let candidates: ReturnType<typeof createTemplateIndex> | undefined;

  const exactOf = (text: string) => catalogue.get(text) ?? exact?.get(text);

  function tr(key: string, params?: Params): string {
    const numbers = Object.values(params ?? {}).filter((value) => typeof value === 'number');
    return fill(choosePlural(catalogue.get(key) ?? key, numbers), params);
  }

  const trMessage = (text: string, { trusted = false } = {}): string => read(text, trusted, 0);

  function read(text: string, trusted: boolean, level: number): string {
    const whole = exactOf(text);
    if (whole !== undefined) return whole;
    if (level > MOST_NESTED || !CHINESE.test(text)) return text;
    const known = cache[trusted ? 'trusted' : 'plain'];
    const cached = known.get(text);
    if (cached !== undefined) return cached;
    const result = byTemplate(text, trusted, level);
    if (known.size >= MESSAGE_CACHE_LIMIT) known.clear();
    known.set(text, result);
    return result;
  }

  function byTemplate(text: string, trusted: boolean, level: number): string {
    candidates ??= createTemplateIndex(catalogue.keys());
    for (const template of candidates(text)) {
      const captures = template.weak && !trusted ? null : match(template, text);
      if (captures) return fromCaptures(template, captures, (value) => read(value, trusted, level + 1));
    }
    return text;
  }

  function fromCaptures({ key, names }: Template, captures: string[], readNested: (value: string) => string): string {
    const sent = Object.fromEntries(names.map((name, index) => [name, captures[index]!]));
    const numbers = Object.values(sent).filter((value) => DIGITS.test(value));
    const shown = Object.entries(sent).map(([name, value]) => {
      // A count loses its leading zeros; a task called "007" keeps them.
      if (DIGITS.test(value)) return [name, name === 'n' ? value.replace(/^0+(?=.)/, '') : value];
      if (LISTS.has(name)) return [name, value.replaceAll(BETWEEN, exactOf(BETWEEN) ?? BETWEEN)];
      return [name, NESTED_PLACEHOLDERS.has(name) ? readNested(value) : value];
    });
    return fill(choosePlural(catalogue.get(key)!, numbers.map(Number)), Object.fromEntries(shown));
  }

  function trLine(line: string): string {
    const whole = exactOf(line);
    if (whole !== undefined) return whole;
    const start = LIST_LINE_START.exec(line)![0];
    const body = line.slice(start.length).trimEnd();
    return start + trMessage(body) + line.slice(start.length + body.length);
  }

  const trLines = (text: string): string => (CHINESE.test(text) ? text.split('\n').map(trLine).join('\n') : text);

  return { tr, trMessage, trLines };
}
