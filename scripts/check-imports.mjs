// Enforces the map of ARCHITECTURE.md: imports only point down, among the layers, the features and the folders of core.
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import './tools.mjs';

const LAYERS = ['app', 'shell', 'features', 'core', 'ui', 'i18n', 'contracts', 'platform'];
const STANDS_ALONE = ['contracts', 'platform'];
/** From top to bottom; features on one line don't import each other. */
const FEATURES = [
  ['panels', 'settings'],
  ['spaces', 'apps'],
  ['chat', 'schedule', 'meetings'],
  ['approvals', 'tasks', 'cards', 'runs', 'calls', 'space-kit'],
  ['composer'],
  ['files'],
  ['conversations'],
  ['reminders'],
  ['work'],
  ['messages'],
  ['people'],
  ['rich-text'],
];
/** The same for the folders of src/core. Its loose files lie below them all. */
const CORE = [
  ['updates'],
  ['entrance', 'errors', 'form'],
  ['consents', 'write', 'push'],
  ['session'],
  ['query', 'pictures', 'legal'],
  ['socket', 'account', 'media-room'],
  ['http', 'links'],
  ['site', 'busy', 'microphone'],
  ['prompts'],
  ['loose files'],
];
const ORDERS = { features: FEATURES, core: CORE };
const rankOf = ({ layer, room }) => ORDERS[layer].findIndex((row) => row.includes(room));
const KINDS = ['views', 'state', 'logic'];
const REACT = /^(react|react-native|@tanstack\/react-query|zustand)$/;
const IMPORT = /(?:\bfrom\s+|\bimport\s+|\bimport\(|\brequire\()\s*['"]([^'"]+)['"]/g;

/** Inside a feature a file's name tells its kind: x.tsx is a view, x.data.ts is state, any other x.ts is logic. */
function placeOf(path) {
  const [layer, room, ...rest] = path.split('/');
  if (!LAYERS.includes(layer)) return null;
  if (layer === 'core') return { layer, room: rest.length ? room : 'loose files' };
  if (layer !== 'features') return { layer };
  const kind = path.endsWith('.tsx') ? 'views' : /\.data(\.web)?\.ts$/.test(path) ? 'state' : 'logic';
  return { layer, room, kind };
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
  if (source.room && source.layer === target.layer && source.room !== target.room) {
    const [above, below] = [rankOf(source), rankOf(target)];
    if (above > below) return `${source.room} lies below ${target.room}`;
    if (above === below) return `${source.room} and ${target.room} stand side by side`;
  }
  if (source.kind && target.kind && KINDS.indexOf(target.kind) < KINDS.indexOf(source.kind))
    return `${source.kind} may not import ${target.kind}`;
  return null;
}

const problems = [];
for (const from of sources) {
  if (!/\.tsx?$/.test(from) || /\.(test|fixture)\.tsx?$/.test(from)) continue;
  if (sources.includes(`${from}x`)) problems.push(`src/${from} hides its namesake ${from}x`);
  const place = placeOf(from);
  if (place?.room && rankOf(place) < 0) problems.push(`src/${from}: no place in the order of ${place.layer}`);
  for (const [, name] of readFileSync(join('src', from), 'utf8').matchAll(IMPORT)) {
    if (place?.kind === 'logic' && REACT.test(name))
      problems.push(`src/${from} imports ${name}: logic knows nothing of React; name the file x.data.ts`);
    const to = targetOf(from, name);
    const problem = to && !/\.(png|webp|jpg|wav|mp3|json)/.test(name) && problemOf(from, to);
    if (problem) problems.push(`src/${from} imports ${name}: ${problem}`);
  }
}
if (problems.length) {
  console.error(problems.join('\n'));
  process.exit(1);
}
