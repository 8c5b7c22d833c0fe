type Answer = 'granted' | 'denied';

/** What the app may do, and how the person answers when it asks. */
export class Permissions {
  /** The answer to every question that is still open. */
  answer: Answer = 'granted';
  private readonly given: Record<string, Answer>;

  constructor(allowed: string[] = []) {
    this.given = Object.fromEntries(allowed.map((name) => [name, 'granted']));
  }

  get = async (name: string) => {
    const status = this.given[name] ?? 'undetermined';
    return { status, granted: status === 'granted', canAskAgain: status !== 'denied', expires: 'never' };
  };

  ask = async (name: string) => {
    this.given[name] ??= this.answer;
    return this.get(name);
  };

  /** The same as React Native asks it. */
  module() {
    return {
      checkPermission: async (name: string) => this.given[name] === 'granted',
      requestPermission: async (name: string) => ((await this.ask(name)).granted ? 'granted' : 'never_ask_again'),
    };
  }
}
