import { createElement, useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import type { WebViewProps } from './web-view-types';

/** Where the browser version serves the library that draws PDFs. */
export const PDF_LIBRARY = `${globalThis.location?.origin}/pdf/`;

/** A frame in the app's page. The browser tells neither where it goes nor whether it fails. */
export function PlatformWebView({ ref, label, page, onMessage, onAddress, onLoad }: WebViewProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const [round, setRound] = useState(0);
  const uri = 'uri' in page ? page.uri : null;
  useImperativeHandle(ref, () => ({
    send: (text) => uri && frame.current?.contentWindow?.postMessage(text, new URL(uri).origin),
    reload: () => setRound((last) => last + 1),
  }));

  const read = useEffectEvent(({ source, data, origin }: MessageEvent) => {
    // Frames inside this one can post to the app's page, too.
    if (source === frame.current?.contentWindow && typeof data === 'string') onMessage?.(data, origin);
  });
  useEffect(() => {
    window.addEventListener('message', read);
    return () => window.removeEventListener('message', read);
  }, []);

  const tellAddress = useEffectEvent((address: string) => onAddress?.(address));
  useEffect(() => {
    if (uri) tellAddress(uri);
  }, [uri]);

  // A page of the app's own origin would otherwise reach the app's storage.
  const isClosed = !uri || new URL(uri).origin === window.location.origin;
  return createElement('iframe', {
    key: round,
    ref: frame,
    title: label,
    onLoad,
    referrerPolicy: 'no-referrer',
    sandbox: isClosed ? 'allow-scripts' : 'allow-scripts allow-same-origin allow-forms allow-downloads',
    ...('html' in page ? { srcDoc: page.html } : { src: page.uri }),
    style: { border: 0, width: '100%', height: '100%', flex: 1 },
  });
}
