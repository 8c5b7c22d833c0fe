import type { EmbedToken } from '@/contracts/apps';
import { type AppScope, type AppSurface, isInsideApp, sentByApp } from './app-address';
import { type AppMessage, type AppRequest, initMessage, readAppMessage, tokenMessage } from './app-messages';

const REFRESH_MS = 600_000;
/** A token that ends sooner is not worth handing over. */
const LEAST_LEFT_MS = 60_000;

export const tokenUsable = (token: EmbedToken | null, now = Date.now()): boolean =>
  token !== null && Date.parse(token.expiresAt) - now > LEAST_LEFT_MS;

type AppSessionOptions = {
  scope: AppScope;
  /** Where the page begins. */
  address: string;
  route: string | null;
  surface: AppSurface;
  locale: () => string;
  mint: () => Promise<EmbedToken>;
  send: (text: string) => void;
  /** Without a token the page can do nothing, unless it has one already. */
  onFail: (error: unknown, pageHasToken: boolean) => void;
};

/** What is agreed between the app and one page of an enterprise app, as long as that page is open. */
export class AppSession {
  private address: string;
  private route: string | null;
  private token: EmbedToken | null = null;
  private minting: Promise<EmbedToken | null> | null = null;
  private isWelcoming = false;
  private isWelcome = false;
  private hasFailed = false;

  constructor(private readonly options: AppSessionOptions) {
    this.address = options.address;
    this.route = options.route;
  }

  /** Gets a token before the page asks, and a new one from time to time, until the returned function is called. */
  start(): () => void {
    void this.mint('quiet');
    const timer = setInterval(() => this.isWelcome && void this.renew(), REFRESH_MS);
    return () => clearInterval(timer);
  }

  movedTo(address: string) {
    this.address = address;
  }

  /** To be called when the page is loaded anew after a failure. */
  retry() {
    this.hasFailed = false;
  }

  /** Does what a message asks for as far as it concerns the session; the rest is up to the caller. */
  receive(text: string, sender: string): AppRequest {
    if (!sentByApp(sender, this.options.scope)) return { kind: 'ignore' };
    const request = readAppMessage(text, this.options.surface);
    if (request.kind === 'ready') void this.welcome();
    if (request.kind === 'token') void this.renew();
    if (request.kind === 'route') this.route = request.path;
    return request;
  }

  private async welcome() {
    if (this.hasFailed || this.isWelcoming) return;
    this.isWelcoming = true;
    const token = tokenUsable(this.token) ? this.token : await this.mint('quiet');
    this.isWelcoming = false;
    if (!token) return;
    this.isWelcome = true;
    const { locale, surface } = this.options;
    this.send(initMessage(token, { locale: locale(), surface, route: this.route }));
  }

  private async renew() {
    const token = await this.mint('aloud');
    if (token) this.send(tokenMessage(token));
  }

  /** Whoever asks while a token is on its way gets that one. */
  private mint(how: 'quiet' | 'aloud'): Promise<EmbedToken | null> {
    this.minting ??= this.options
      .mint()
      .then(
        (token) => {
          this.token = token;
          return token;
        },
        (error) => {
          this.hasFailed ||= how === 'quiet';
          this.options.onFail(error, how === 'aloud');
          return null;
        },
      )
      .finally(() => {
        this.minting = null;
      });
    return this.minting;
  }

  /** The page may have led elsewhere, to somebody whom the token is no business of. */
  private send(message: AppMessage) {
    if (isInsideApp(this.address, this.options.scope)) this.options.send(JSON.stringify(message));
  }
}
