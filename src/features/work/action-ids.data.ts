import { useRef } from 'react';
import { newActionId } from './action-id';

/**
 * Names writes. A second try goes under the name of the first unless it asks for something else: the site may have
 * carried out the first, with only its answer lost on the way.
 */
export function useActionIds(newId: () => string = newActionId): (asked: unknown) => string {
  const last = useRef({ asked: '', id: '' });
  return (what) => {
    const asked = JSON.stringify(what);
    if (last.current.asked !== asked) last.current = { asked, id: newId() };
    return last.current.id;
  };
}
