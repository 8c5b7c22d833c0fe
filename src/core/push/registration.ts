import { useEffect } from 'react';
import { onSignedOut } from '@/core/session/session';
import { useServerEvents } from '@/core/socket/socket-hooks';
import { onAppActivity } from '@/platform/app-state';
import { dismissAllNotifications, onNotification } from '@/platform/notifications';
import { hideBanner } from '@/ui';
import { refreshBadge, showBadge } from './badge';
import { offerPermission } from './permission-offer';
import { type KnownTalks, presentNotification, setKnownTalks, tellInApp } from './presentation';
import { endSubscription, finishSignOut, startSubscription, syncSubscription } from './subscription';

const OFFER_DELAY_MS = 1500;

/** Answers the system about what comes, and takes everything back at each sign-out, from now on. */
export function installPush(talks: KnownTalks): void {
  setKnownTalks(talks);
  onNotification(presentNotification);
  // Not left to the hook below: a suspended site switches that off, and can still be signed out of.
  onSignedOut((signal) => {
    void dismissAllNotifications().catch(() => {});
    hideBanner();
    showBadge(0);
    return endSubscription(signal);
  });
  void finishSignOut();
  onAppActivity((activity) => activity === 'active' && finishSignOut());
}

/** Lets the site reach this device while enabled. Nobody is asked for a permission before they are past the gates. */
export function usePushRegistration({ enabled, mayAsk }: { enabled: boolean; mayAsk: boolean }): void {
  const mayOffer = enabled && mayAsk;

  useEffect(() => {
    if (!enabled) return;
    const stopSubscription = startSubscription();
    void refreshBadge();
    const stopActivity = onAppActivity((activity) => {
      void refreshBadge();
      if (activity === 'active') void syncSubscription();
    });
    return () => {
      stopSubscription();
      stopActivity();
    };
  }, [enabled]);

  useEffect(() => {
    if (!mayOffer) return;
    const offer = new AbortController();
    const timer = setTimeout(() => void offerPermission(offer.signal).catch(() => {}), OFFER_DELAY_MS);
    return () => {
      clearTimeout(timer);
      offer.abort();
    };
  }, [mayOffer]);

  useServerEvents((event) => {
    if (enabled && event.type === 'notification.push') void tellInApp(event.notification, event.notification);
  });
}
