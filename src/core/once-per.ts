/** Derives something from an object once, however often it is asked for, and forgets it with the object. */
export function oncePer<Source extends object, Result>(derive: (source: Source) => Result): (source: Source) => Result {
  const known = new WeakMap<Source, { result: Result }>();
  return (source) => {
    const entry = known.get(source) ?? { result: derive(source) };
    known.set(source, entry);
    return entry.result;
  };
}
