import { useRef, useState } from 'react';

/**
 * Lets one press do its work at a time: a second one may come before the button is drawn as busy. Work that gives
 * `'left'` has led to another screen; the button then stays busy, as it can still be pressed while its screen goes.
 */
export function useOnePress() {
  const working = useRef(false);
  const [busy, setBusy] = useState(false);
  const press = async (work: () => Promise<unknown>): Promise<void> => {
    if (working.current) return;
    working.current = true;
    setBusy(true);
    const result = await work().catch((error) => {
      release();
      throw error;
    });
    if (result !== 'left') release();
  };
  const release = () => {
    working.current = false;
    setBusy(false);
  };
  return { busy, press };
}

/** The same for several buttons, of which one works at a time; `running` tells which. */
export function useOnePressOf<Key>() {
  const { busy, press } = useOnePress();
  const [last, setLast] = useState<Key | null>(null);
  return {
    running: busy ? last : null,
    press: (key: Key, work: () => Promise<unknown>) =>
      press(() => {
        setLast(key);
        return work();
      }),
  };
}
