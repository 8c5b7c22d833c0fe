/** What the app may do. Its person allows all that it asks for. */
export class Permissions {
  private readonly allowed: Set<string>;

  constructor(allowed: string[] = []) {
    this.allowed = new Set(allowed);
  }

  get = async (name: string) => {
    const granted = this.allowed.has(name);
    return { status: granted ? 'granted' : 'undetermined', granted, canAskAgain: true, expires: 'never' };
  };

  ask = (name: string) => {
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
