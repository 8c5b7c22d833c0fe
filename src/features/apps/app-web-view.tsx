import { useIsFocused } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { errorMessage } from '@/core/http/client';
import type { LinkTarget } from '@/core/links/link-map';
import { openHref, openTarget, openWebPage } from '@/core/links/open-href';
import { parseHttpUrl } from '@/core/site/site-model';
import { getServer } from '@/core/site/site-store';
import { tellFailure } from '@/core/write/write';
import { getLocale, t } from '@/i18n/locale';
import { openExternal } from '@/platform/browser';
import { offerCamera } from '@/platform/file-pickers';
import { KeyboardAvoidingView } from '@/platform/keyboard';
import { PlatformWebView } from '@/platform/web-view';
import type { WebViewRef } from '@/platform/web-view-types';
import { color, Empty, ErrorState, Loading, toast } from '@/ui';
import { type AppScope, type AppSurface, appPageUrl, appScopeOf, isInsideApp } from './app-address';
import { deliveryScript, PHOTO_FIELD_PROBE } from './app-messages';
import { AppSession } from './app-session';
import { mintEmbedToken } from './apps.data';

const LEAD_PAUSE_MS = 1000;

type AppWebViewProps = {
  appKey: string;
  /** Names the page to a screen reader. */
  label: string;
  entryUrl: string;
  /** Where inside the app to begin. */
  route: string | null;
  surface: AppSurface;
  onClose: () => void;
  /** The page changed something that may show elsewhere. */
  onChanged?: () => void;
  onTitle?: (title: string) => void;
};

/** A page of an enterprise app, which learns here who uses it. Another app or route needs another one of these. */
export function AppWebView(props: AppWebViewProps) {
  const { entryUrl, route, onClose } = props;
  const [place] = useState(() => {
    const { webUrl } = getServer();
    const origin = parseHttpUrl(webUrl)?.origin ?? webUrl;
    return { address: appPageUrl(entryUrl, { origin, locale: getLocale(), route }), scope: appScopeOf(entryUrl) };
  });
  const { address, scope } = place;
  if (address && scope) return <AppPage {...props} address={address} scope={scope} />;
  return <Empty title={t('应用地址无效，请联系管理员')} action={{ label: t('返回'), onPress: onClose }} />;
}

type AppPageProps = AppWebViewProps & { address: string; scope: AppScope };

const openPlace = (to: string | LinkTarget) => (typeof to === 'string' ? openHref(to) : openTarget(to));

function AppPage({ appKey, label, address, scope, route, surface, onClose, onChanged, onTitle }: AppPageProps) {
  const view = useRef<WebViewRef>(null);
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading');
  /** Why the page got no token. */
  const [refusal, setRefusal] = useState<string | null>(null);
  const cameraOffered = useRef(false);
  const [session] = useState(
    () =>
      new AppSession({
        scope,
        address,
        route,
        surface,
        locale: getLocale,
        mint: () => mintEmbedToken(appKey),
        send: (text) => view.current?.send(text),
        onFail: (error, pageHasToken) => (pageHasToken ? tellFailure(error) : setRefusal(errorMessage(error))),
      }),
  );
  useEffect(() => session.start(), [session]);
  const isFocused = useIsFocused();
  const leadAway = useLeadAway(isFocused);

  const onMessage = (text: string, sender: string) => {
    const request = session.receive(text, sender);
    if (request.kind === 'toast' && isFocused) toast(request.message, request.tone);
    if (request.kind === 'changed') onChanged?.();
    if (request.kind === 'close') leadAway(onClose);
    if (request.kind === 'title') onTitle?.(request.title);
    if (request.kind === 'navigate') leadAway(() => void openPlace(request.to).catch(() => {}));
    if (request.kind === 'photo-field' && !cameraOffered.current) {
      cameraOffered.current = true;
      void offerCamera().catch(() => {});
    }
  };

  /** Whatever is not the app's opens outside of it: a page in the browser, and a phone number, say, by the system. */
  const mayOpen = (url: string): boolean => {
    const isInside = isInsideApp(url, scope);
    const open = /^https?:/i.test(url) ? openWebPage : openExternal;
    if (!isInside) leadAway(() => void open(url).catch(() => {}));
    return isInside;
  };

  const reload = () => {
    session.retry();
    setRefusal(null);
    setState('loading');
    view.current?.reload();
  };

  return (
    // Older web views leave a field behind the keyboard. This one ends above the system's bar.
    <KeyboardAvoidingView behavior="padding" keyboardVerticalOffset={0} style={styles.fill}>
      <PlatformWebView
        ref={view}
        label={label}
        page={{ uri: address }}
        script={PHOTO_FIELD_PROBE}
        deliver={deliveryScript}
        mayOpen={mayOpen}
        onMessage={onMessage}
        onAddress={(url) => session.movedTo(url)}
        // Also told of a page that failed.
        onLoad={() => setState((now) => (now === 'loading' ? 'shown' : now))}
        onFail={() => setState('failed')}
      />
      {(refusal !== null || state !== 'shown') && (
        <View style={styles.cover}>
          {refusal !== null || state === 'failed' ? (
            <ErrorState message={refusal} onRetry={reload} />
          ) : (
            <Loading label={t('应用加载中…')} />
          )}
        </View>
      )}
    </KeyboardAvoidingView>
  );
}

/** A page must not take anybody from what lies above it, nor anywhere twice before the first place is there. */
function useLeadAway(isFocused: boolean) {
  const last = useRef(Number.NEGATIVE_INFINITY);
  return (lead: () => void) => {
    const now = performance.now();
    if (!isFocused || now - last.current < LEAD_PAUSE_MS) return;
    last.current = now;
    lead();
  };
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  cover: { ...StyleSheet.absoluteFill, backgroundColor: color.bg },
});
