import type { System } from './system';

/** How long the system's question stands before its person has answered it. */
const QUESTION_MS = 300;

/** What the app may do. Its person allows all that it asks for. */
export class Permissions {
  private readonly allowed: Set<string>;

  constructor(private readonly system: System) {
    this.allowed = new Set(system.device.allowed);
  }

  get = async (name: string) => {
    const granted = this.allowed.has(name);
    return { status: granted ? 'granted' : 'undetermined', granted, canAskAgain: true, expires: 'never' };
  };

  ask = async (name: string) => {
    if (!this.allowed.has(name)) await this.question();
    this.allowed.add(name);
    return this.get(name);
  };

  /** The question pauses the app, which hears the answer only after it has come back to the front. */
  private question(): Promise<void> {
    const { go, later } = this.system;
    go('background');
    return new Promise((answered) => {
      later(() => {
        go('active');
        later(answered);
      }, QUESTION_MS);
    });
  }

  /** The same as React Native asks it. */
  module() {
    return {
      checkPermission: async (name: string) => this.allowed.has(name),
      requestPermission: async (name: string) => (await this.ask(name)).status,
    };
  }
}
