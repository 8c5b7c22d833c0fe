import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

test('each name belongs to one file', () => {
  const owners = new Map<string, string>();
  const twice: string[] = [];
  for (const file of readdirSync(__dirname, { recursive: true }).map(String)) {
    if (!file.endsWith('.ts') || file.includes('.test.')) continue;
    const source = readFileSync(join(__dirname, file), 'utf8');
    for (const [, name = ''] of source.matchAll(/^export (?:const|function|type) (\w+)/gm)) {
      const owner = owners.get(name) ?? file;
      if (owner !== file) twice.push(`${name}: ${owner}, ${file}`);
      owners.set(name, owner);
    }
  }
  expect(owners.size).toBeGreaterThan(100);
  expect(twice).toEqual([]);
});
