import type { Ref } from 'react';

export type WebViewRef = {
  /** Hands a text to the site's page. */
  send: (text: string) => void;
  reload: () => void;
};

/** What both variants of `web-view` take. */
export type WebViewProps = {
  ref?: Ref<WebViewRef>;
  /** Names the page to a screen reader. */
  label: string;
  /** A page that the app wrote itself, cut off from everything else, or one of a site. */
  page: { html: string; usesPdfLibrary?: boolean } | { uri: string };
  /** `from` is the sender's origin. Frames inside a site's page can send as well. Without it no page can. */
  onMessage?: (text: string, from: string) => void;
  /** Asked before a site's page goes elsewhere; the app's own pages never may. The phone may be too busy to wait. */
  mayOpen?: (url: string) => boolean;
  /** The phone hands texts over by running what this makes of them in the page. */
  deliver?: (text: string) => string;
  /** Runs in every page on the phone; a browser lets nobody do that. */
  script?: string;
  /** Tells where the page is now. */
  onAddress?: (url: string) => void;
  onLoad?: () => void;
  onFail?: () => void;
};
