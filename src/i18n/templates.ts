import { PLACEHOLDER } from './fill';

/** A catalogue key with places, against which a text of the site is read. */
export type Template = {
  key: string;
  names: string[];
  /** What stands before, between and after the places. */
  pieces: string[];
  /** How many characters of the key are its own; the more, the earlier it is tried. */
  literals: number;
  /** Says too little to be tried on a text that isn't known to come from a template. */
  weak: boolean;
};

const QUOTES = /[「“"'（(《【]/;

function compile(key: string): Template {
  const parts = key.split(PLACEHOLDER);
  const pieces = parts.filter((_, index) => index % 2 === 0);
  const literal = pieces.join('');
  const core = literal.trim();
  const weak = core.length < 3 || (pieces[0] === '' && core.length < 4 && !QUOTES.test(core));
  return { key, names: parts.filter((_, index) => index % 2 === 1), pieces, literals: literal.length, weak };
}

/**
 * The texts standing at the template's places, each as short as possible and never empty; null when the text
 * doesn't read so. The leftmost place for every piece is always right, as the last piece stands at the end.
 */
export function match({ pieces }: Template, text: string): string[] | null {
  const last = pieces.length - 1;
  if (!text.startsWith(pieces[0]!) || !text.endsWith(pieces[last]!)) return null;
  const captures: string[] = [];
  let from = pieces[0]!.length;
  for (const piece of pieces.slice(1, last)) {
    const at = text.indexOf(piece, from + 1);
    if (at < 0) return null;
    captures.push(text.slice(from, at));
    from = at + piece.length;
  }
  const end = text.length - pieces[last]!.length;
  if (end <= from) return null;
  captures.push(text.slice(from, end));
  return captures;
}

const firstOf = ({ pieces }: Template): string => pieces[0]!.charAt(0);
const lastOf = ({ pieces }: Template): string => pieces.at(-1)!.slice(-1);

/** Finds the templates that a text can match by its first and last character, in the order in which to try them. */
export function createTemplateIndex(keys: Iterable<string>): (text: string) => readonly Template[] {
  // Between equally telling templates the one that begins with a literal comes first, then the catalogue's order counts.
  const templates = [...keys]
    .filter((key) => key.search(PLACEHOLDER) >= 0)
    .map(compile)
    .sort((a, b) => b.literals - a.literals || Number(!firstOf(a)) - Number(!firstOf(b)));
  const firsts = new Set(templates.map(firstOf));
  const lasts = new Set(templates.map(lastOf));
  const byEnds = new Map<string, Template[]>();

  return (text) => {
    const first = firsts.has(text.charAt(0)) ? text.charAt(0) : '';
    const last = lasts.has(text.slice(-1)) ? text.slice(-1) : '';
    const ends = `${first}\n${last}`;
    const known = byEnds.get(ends);
    if (known) return known;
    const found = templates.filter(
      (template) => ['', first].includes(firstOf(template)) && ['', last].includes(lastOf(template)),
    );
    byEnds.set(ends, found);
    return found;
  };
}
