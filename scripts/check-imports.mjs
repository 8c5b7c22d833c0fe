// Enforces the map of ARCHITECTURE.md: imports only point down the list of layers.
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import './tools.mjs';

const LAYERS = ['app', 'shell', 'features', 'core', 'ui', 'i18n', 'contracts', 'platform'];
const STANDS_ALONE = ['contracts', 'platform'];
const KINDS = ['views', 'data', 'rules'];
const IMPORT = /(?:\bfrom\s+|\bimport\s+|\bimport\(|\brequire\()\s*['"]([^'"]+)['"]/g;

/** Inside a feature a file's name tells its kind: x.tsx is a view, x.data.ts is data, any other x.ts is rules. */
function placeOf(path) {
  const [layer, feature] = path.split('/');
  if (!LAYERS.includes(layer)) return null;
  if (layer !== 'features') return { layer };
  const kind = path.endsWith('.tsx') ? 'views' : /\.data(\.web)?\.ts$/.test(path) ? 'data' : 'rules';
  return { layer, feature, kind };
}

const sources = readdirSync('src', { recursive: true }).map(String);
const known = new Set(sources.map((path) => path.replace(/(\.web)?\.tsx?$/, '')));
const extensionOf = (bare) => sources.find((path) => path === `${bare}.tsx`) ?? `${bare}.ts`;

/** The file below src that an import names, or null for a package. */
function targetOf(from, name) {
  const bare = name.startsWith('@/') ? name.slice(2) : name.startsWith('.') ? join(dirname(from), name) : null;
  if (bare === null) return null;
  return extensionOf(known.has(bare) ? bare : `${bare}/index`);
}

function problemOf(from, to) {
  const source = placeOf(from);
  const target = placeOf(to);
  if (to.startsWith('..')) return 'the app imports nothing from outside src';
  if (!source || !target) return null;
  if (target.layer === 'app') return 'nothing imports the routes';
  if (STANDS_ALONE.includes(source.layer) && source.layer !== target.layer)
    return `${source.layer} imports nothing of ours`;
  if (LAYERS.indexOf(target.layer) < LAYERS.indexOf(source.layer)) return `${source.layer} lies below ${target.layer}`;
  if (source.kind && target.kind && KINDS.indexOf(target.kind) < KINDS.indexOf(source.kind))
    return `${source.kind} may not import ${target.kind}`;
  return null;
}

const problems = [];
for (const from of sources) {
  if (!/\.tsx?$/.test(from) || /\.(test|fixture)\.tsx?$/.test(from)) continue;
  if (sources.includes(`${from}x`)) problems.push(`src/${from} hides its namesake ${from}x`);
  for (const [, name] of readFileSync(join('src', from), 'utf8').matchAll(IMPORT)) {
    const to = targetOf(from, name);
    const problem = to && !/\.(png|webp|jpg|wav|mp3|json)/.test(name) && problemOf(from, to);
    if (problem) problems.push(`src/${from} imports ${name}: ${problem}`);
  }
}
if (problems.length) {
  console.error(problems.join('\n'));
  process.exit(1);
}
