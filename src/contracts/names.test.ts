import { readdirSync, readFileSync } from 'node:fs';

test('a name stands for one record, in one file', () => {
  const files = readdirSync(__dirname).filter((file) => /^[\w-]+\.ts$/.test(file));
  const names = files.flatMap((file) => {
    const source = readFileSync(`${__dirname}/${file}`, 'utf8');
    // A schema and its type share their name.
    return [...new Set([...source.matchAll(/^export (?:const|function|type) (\w+)/gm)].map((match) => match[1]))];
  });
  expect(names.filter((name, at) => names.indexOf(name) !== at)).toEqual([]);
});
