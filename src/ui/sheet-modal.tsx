import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { type SheetModalProps, SheetWindow } from './sheet-window';

let sheetsOnScreen = 0;

/** Whether any sheet is open or still sliding away. */
export const sheetOnScreen = (): boolean => sheetsOnScreen > 0;

/** The mechanics that every bottom sheet shares. What moves it is loaded once one opens. */
export function SheetModal(props: SheetModalProps) {
  const [mounted, setMounted] = useState(props.visible);
  if (props.visible && !mounted) setMounted(true);
  useEffect(() => {
    if (!mounted) return;
    sheetsOnScreen += 1;
    return () => {
      sheetsOnScreen -= 1;
    };
  }, [mounted]);
  const onClosed = useEffectEvent(() => props.onClosed?.());
  const wasMounted = useRef(false);
  useEffect(() => {
    if (wasMounted.current && !mounted) onClosed();
    wasMounted.current = mounted;
  }, [mounted]);
  return mounted ? <SheetWindow {...props} setMounted={setMounted} /> : null;
}
