import { replaceEqualDeep } from '@tanstack/react-query';

/**
 * The new value, with every part that says the same as before being the same object as before. As an alias of the
 * library's function it would bring a second copy of the library into the phone's bundle.
 */
export const keepEqual = <Value>(before: unknown, after: Value): Value => replaceEqualDeep(before, after);

/**
 * Lets the unchanged records of a refetched list keep their identity wherever they stand now, so that only the
 * changed ones draw again. By itself the cache compares place by place, and one moved row changes all below it.
 */
export function shareById(before: unknown, after: unknown): unknown {
  if (!isRecordList(before) || !isRecordList(after)) return replaceEqualDeep(before, after);
  const known = new Map(before.map((record) => [record.id, record]));
  const shared = after.map((record) => replaceEqualDeep(known.get(record.id), record));
  const isSame = shared.length === before.length && shared.every((record, index) => record === before[index]);
  return isSame ? before : shared;
}

const isRecordList = (value: unknown): value is { id: unknown }[] =>
  Array.isArray(value) && value.every((record) => typeof record === 'object' && record !== null && 'id' in record);
