import type { Network } from './network';
import { INSETS, SCREEN, type View, type Views } from './views';

const TRANSITION_MS = 300;
const PICTURE = { width: 800, height: 600, mediaType: 'image/jpeg', isAnimated: false };

type Source = { uri?: string; headers?: Record<string, string> };

/** What views tell of themselves once they show. */
export function letViewsSpeak(views: Views, network: Network) {
  const tell = views.event.bind(views);
  const page = { url: 'about:blank', loading: false, title: '', canGoBack: false, canGoForward: false };

  /** A picture comes from the site like anything else, and from nowhere when it is the app's own. */
  async function loadPicture(view: View) {
    const { uri, headers } = ([view.props.source].flat()[0] ?? {}) as Source;
    if (!uri) return;
    const call = { method: 'GET', headers: Object.entries(headers ?? {}) };
    const { status } = uri.startsWith('http')
      ? await network.fetch(uri, call).catch(() => ({ status: 0 }))
      : { status: 200 };
    if (status === 200) tell(view, 'topLoad', { cacheType: 'none', source: { url: uri, ...PICTURE } });
    else tell(view, 'topError', { error: `Failed to load the image: ${status}` });
  }

  views.onFirst = {
    RNCSafeAreaProvider: (view) => tell(view, 'topInsetsChange', { insets: INSETS, frame: { x: 0, y: 0, ...SCREEN } }),
    RNCWebView: (view) => {
      tell(view, 'topLoadingStart', { ...page, loading: true });
      tell(view, 'topLoadingFinish', page);
    },
    RNSScreen: (view) => {
      tell(view, 'topWillAppear');
      tell(view, 'topAppear', {}, TRANSITION_MS);
    },
    ViewManagerAdapter_ExpoImage: loadPicture,
  };
}
