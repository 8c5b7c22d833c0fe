import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { deserialize, serialize } from 'node:v8';
import type { Site } from './site';

type Held = Map<unknown, unknown> | Set<unknown> | unknown[];

/** Whether something is a record all through. What does something by itself, such as a timer, ends with the site. */
function isRecord(one: unknown): boolean {
  try {
    return serialize(one).length > 0;
  } catch {
    return false;
  }
}

/** The records among what is held; nothing where others have put what they do. */
function recordsIn(held: unknown): Held | undefined {
  if (!(held instanceof Map || held instanceof Set || Array.isArray(held))) return undefined;
  const all: unknown[] = [...held];
  const records = all.filter(isRecord);
  if (all.length && !records.length) return undefined;
  if (Array.isArray(held)) return records;
  return held instanceof Map ? new Map(records as [unknown, unknown][]) : new Set(records);
}

/** In place, as others may hold it, too. */
function refill(held: Held, records: Held) {
  if (Array.isArray(held)) return void held.splice(0, held.length, ...records);
  held.clear();
  if (held instanceof Map) for (const [key, value] of records as Map<unknown, unknown>) held.set(key, value);
  else for (const one of records) held.add(one);
}

/** All of it in one piece, so that what is one thing stays one. */
export function stateOf(site: Site): Buffer {
  const states = Object.entries(site.states).map(([name, state]) => {
    const kept = Object.entries(state).flatMap(([field, held]) => {
      const records = recordsIn(held);
      return records ? [[field, records]] : [];
    });
    return [name, Object.fromEntries(kept)];
  });
  return serialize(Object.fromEntries(states));
}

export function bringBack(site: Site, state: Buffer) {
  const kept: Record<string, Record<string, Held>> = deserialize(state);
  for (const [name, family] of Object.entries(site.states))
    for (const [field, records] of Object.entries(kept[name] ?? {})) {
      const held = (family as Record<string, Held | undefined>)[field];
      // Somebody at work on the site may have renamed it.
      if (held) refill(held, records);
    }
  for (const family of Object.values(site.states)) (family as { wake?: () => void }).wake?.();
}

/** By what the records are shaped: once that has changed, older ones would only look like a fault of the change. */
function shape(): string {
  const hash = createHash('sha256');
  for (const folder of ['local-site', 'src/contracts'])
    for (const name of readdirSync(folder, { recursive: true }).map(String).sort())
      if (/(samples|company)\.ts$/.test(name) || (folder !== 'local-site' && name.endsWith('.ts')))
        hash.update(readFileSync(`${folder}/${name}`));
  return hash.digest('hex');
}

type Kept = { known: string; began: Date; state: Buffer };

function read(file: string): Kept | undefined {
  try {
    return deserialize(readFileSync(file));
  } catch {
    // Another version of Node may have written it.
    return undefined;
  }
}

/** A device goes on with all that it has seen here, so that as good as nothing may be lost, however the site ends. */
const SAVE_EVERY_MS = 1000;

/**
 * Lets a site begin with all that was made on it before, and with everybody signed in, as a real one does. Without
 * its file it begins anew, and nobody is signed in, so that no device goes on with what is gone. Gives what there is to
 * say of that.
 */
export function keepState(site: Site, file: string): string | undefined {
  const known = shape();
  let began = new Date();
  let saved: Buffer = Buffer.alloc(0);
  const save = () => {
    const state = stateOf(site);
    if (state.equals(saved)) return;
    saved = state;
    // Renamed only when it is whole, as this may be cut short.
    writeFileSync(`${file}-new`, serialize({ known, began, state } satisfies Kept));
    renameSync(`${file}-new`, file);
  };
  mkdirSync(dirname(file), { recursive: true });
  let restsUntil = 0;
  setInterval(() => {
    const from = Date.now();
    if (from < restsUntil) return;
    save();
    // With big files in it that takes long, and everybody waits meanwhile.
    restsUntil = Date.now() + 10 * (Date.now() - from);
  }, SAVE_EVERY_MS);
  process.once('exit', save);
  // Ctrl-C reaches this more than once, from the terminal and from those who started it: none may cut the last save short.
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => process.exit());
  if (!existsSync(file)) return undefined;
  const before = read(file);
  if (before?.known !== known) return 'Its samples or records have changed, so that it begins anew: sign in again.';
  bringBack(site, before.state);
  began = before.began;
  return `What was made here since ${began.toDateString()} is still there. With NEW=1 before the command it begins anew.`;
}
