import { readFileSync, renameSync, writeFileSync } from 'node:fs';

function readSignIns(file: string): Map<string, string> {
  try {
    return new Map(JSON.parse(readFileSync(file, 'utf8')));
  } catch {
    return new Map();
  }
}

/** Who is signed in stays so when the site starts anew, as it does after each change of its files. */
export function keepSignIns(tokens: Map<string, string>, port: number): void {
  const file = `node_modules/.sign-ins-${port}`;
  for (const [token, owner] of readSignIns(file)) tokens.set(token, owner);
  process.once('exit', () => {
    // Renamed only when it is whole, as this may be cut short.
    writeFileSync(`${file}-new`, JSON.stringify([...tokens]));
    renameSync(`${file}-new`, file);
  });
  for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, () => process.exit());
}
