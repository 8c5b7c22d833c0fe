import type { Part } from './system';

/** Knows which gestures a library listens for. Nobody makes any yet. */
export function gestureModule(): Part {
  const handlers = new Set<number>();
  const expect = (tag: number) => {
    if (!handlers.has(tag)) throw new Error(`Handler with tag ${tag} does not exists`);
  };
  const nothing = () => {};
  return {
    install: () => true,
    createGestureHandler: (name: string, tag: number) => {
      if (handlers.has(tag)) throw new Error(`Handler ${name} with tag ${tag} already exists`);
      handlers.add(tag);
    },
    attachGestureHandler: expect,
    updateGestureHandler: nothing,
    dropGestureHandler: (tag: number) => void handlers.delete(tag),
    flushOperations: nothing,
    handleSetJSResponder: nothing,
    handleClearJSResponder: nothing,
  };
}
