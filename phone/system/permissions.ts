import type { System } from './system';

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
    if (!this.allowed.has(name)) {
      await this.system.coverApp();
      // The app hears the answer only once it knows that it is in front again.
      await new Promise<void>((heard) => this.system.later(heard));
    }
    this.allowed.add(name);
    return this.get(name);
  };

  /** The same as React Native asks it. */
  module() {
    return {
      checkPermission: async (name: string) => this.allowed.has(name),
      requestPermission: async (name: string) => (await this.ask(name)).status,
    };
  }
}
