import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { loadCatalogues } from './catalogues';
import { PLACEHOLDER } from './fill';

type Row = { place: string; key: string; value: string };

const FAMILIES = ['server', 'ui', 'mobile'];
/** What this app's screens brought, which may leave out in one language what goes without saying there. */
const OWN = 'features';

function rowsOf(family: string, locale: string): Row[] {
  const folder = join(__dirname, family, locale);
  return readdirSync(folder).flatMap((file) => {
    const texts: Record<string, string> = JSON.parse(readFileSync(join(folder, file), 'utf8'));
    return Object.entries(texts).map(([key, value]) => ({ place: `${family}/${locale}/${file}`, key, value }));
  });
}

/** The names of a text's places, with the month's number for its name. */
const placesIn = (text: string) =>
  [...new Set(text.replaceAll('{mon}', '{m}').replaceAll('{mon2}', '{m2}').match(PLACEHOLDER))].sort();

describe.each(FAMILIES)('the texts of %s', (family) => {
  const traditional = rowsOf(family, 'zh-Hant');
  const english = rowsOf(family, 'en');

  test('stand in both languages, in the same file', () => {
    const textsOf = (rows: Row[]) => new Set(rows.map(({ place, key }) => `${place.split('/').at(-1)}: ${key}`));
    const inTraditional = textsOf(traditional);
    const inEnglish = textsOf(english);
    expect([...inEnglish].filter((text) => !inTraditional.has(text))).toEqual([]);
    expect([...inTraditional].filter((text) => !inEnglish.has(text))).toEqual([]);
  });

  test('keep the places of their key', () => {
    const wrong = [...traditional, ...english].filter(
      ({ key, value }) => placesIn(value.split('|').at(-1)!).join() !== placesIn(key).join(),
    );
    expect(wrong).toEqual([]);
  });

  // The app's own areas may share a text; both then hold the same translation.
  test('stand in one file only', () => {
    const seen = new Map<string, Row>();
    const doubled = traditional.filter((row) => {
      const other = seen.get(row.key);
      seen.set(row.key, row);
      return other && (family !== 'mobile' || other.value !== row.value);
    });
    expect(doubled).toEqual([]);
  });
});

test('no translation has a place that its text lacks', () => {
  const rows = [...FAMILIES, OWN].flatMap((family) => [...rowsOf(family, 'zh-Hant'), ...rowsOf(family, 'en')]);
  const wrong = rows.filter(({ key, value }) => placesIn(value).some((place) => !placesIn(key).includes(place)));
  expect(wrong).toEqual([]);
});

test('every template of the site holds something to recognise it by', () => {
  const empty = rowsOf('server', 'zh-Hant').filter(({ key }) => key.replace(PLACEHOLDER, '').trim() === '');
  expect(empty).toEqual([]);
});

test('every file is loaded', () => {
  for (const locale of ['en', 'zh-Hant'] as const) {
    const { server, interface: texts } = loadCatalogues[locale]();
    const missing = [...FAMILIES, OWN]
      .flatMap((family) => rowsOf(family, locale))
      .filter(({ place, key }) => !(place.startsWith('server') ? server : texts).has(key));
    expect(missing).toEqual([]);
  }
});
