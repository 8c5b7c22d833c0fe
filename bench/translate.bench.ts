import { loadCatalogues } from '@/i18n/catalogues';
import { createTranslator } from '@/i18n/translator';
import { figure } from './figures';

const LINES = 1000;
const ROUNDS = 30;

const { server, interface: texts } = loadCatalogues['zh-Hant']();
const many = (line: (index: number) => string) => Array.from({ length: LINES }, (_, index) => line(index));

const kinds = {
  'whole texts': many((index) => [...server.keys()][index % server.size]!),
  'by template': many((index) => `已检索 ${index + 2} 条企业知识`),
  'without translation': many((index) => `已经和客户确认了第 ${index} 版方案，周三之前把报价发给对方。`),
};

/** The shortest time of several passes over the lines; every pass gets a translator that has seen none of them. */
function timeOf(lines: string[], prepare: () => (line: string) => unknown): number {
  const times = Array.from({ length: ROUNDS }, () => {
    const look = prepare();
    const from = performance.now();
    for (const line of lines) look(line);
    return performance.now() - from;
  });
  return Math.min(...times);
}

function freshTranslator() {
  const translator = createTranslator(server, texts);
  translator.trMessage('已收到。'); // Builds the index, which happens once in the app's life.
  return translator.trMessage;
}

for (const [kind, lines] of Object.entries(kinds)) {
  const plain = timeOf(lines, () => (line) => server.get(line));
  const translated = timeOf(lines, freshTranslator);
  figure(`1,000 lines, ${kind}`, translated, ' ms');
  figure(`1,000 lines, ${kind}, against a plain look-up`, translated / plain, ' times');
}
