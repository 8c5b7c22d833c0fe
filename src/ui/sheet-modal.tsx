import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useOpenWindow } from './open-windows';
import { type SheetModalProps, SheetWindow } from './sheet-window';

/** The mechanics that every bottom sheet shares. What moves it is loaded once one opens. */
export function SheetModal(props: SheetModalProps) {
  const [mounted, setMounted] = useState(props.visible);
  if (props.visible && !mounted) setMounted(true);
  useOpenWindow(mounted, props.onClose);
  const onClosed = useEffectEvent(() => props.onClosed?.());
  const wasMounted = useRef(false);
  useEffect(() => {
    if (wasMounted.current && !mounted) onClosed();
    wasMounted.current = mounted;
  }, [mounted]);
  return mounted ? <SheetWindow {...props} setMounted={setMounted} /> : null;
}
