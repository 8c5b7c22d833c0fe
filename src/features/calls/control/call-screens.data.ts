import type { StoreApi } from 'zustand';
import type { PhoneCallState } from '@/core/busy/phone-call';

/** How long the screen of a call may take to open. */
const GRACE_MS = 1500;
/** Stands in an address for a call that the site doesn't know yet. */
const DIALING_ID = 'dialing';

/** Opens the current call's screen once, however often it is asked for. */
export class CallScreens {
  /** Those that are there, whatever covers them. */
  private count = 0;

  constructor(
    private readonly store: Pick<StoreApi<PhoneCallState>, 'getState' | 'setState'>,
    private readonly show: (callId: string) => void,
  ) {}

  open(): void {
    const { screenVisible, callId } = this.store.getState();
    if (screenVisible) return;
    this.store.setState({ screenVisible: true });
    this.show(callId ?? DIALING_ID);
    setTimeout(() => {
      if (this.count === 0) this.store.setState({ screenVisible: false });
    }, GRACE_MS);
  }

  note(isThere: boolean): void {
    this.count = Math.max(0, this.count + (isThere ? 1 : -1));
  }
}
