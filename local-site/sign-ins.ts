import { existsSync, readFileSync, writeFileSync } from 'node:fs';

/** Who is signed in stays so when the site starts anew, as it does after each change of its files. */
export function keepSignIns(tokens: Map<string, string>, port: number): void {
  const file = `node_modules/.sign-ins-${port}`;
  if (existsSync(file)) for (const [token, owner] of JSON.parse(readFileSync(file, 'utf8'))) tokens.set(token, owner);
  process.once('exit', () => writeFileSync(file, JSON.stringify([...tokens])));
  for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, () => process.exit());
}
