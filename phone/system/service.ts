import { readFileSync } from 'node:fs';
import type { ExpoModules } from './expo';
import { MICROPHONE, type Permissions } from './permissions';
import type { System } from './system';

const MANIFEST = 'modules/calls/android/src/main/AndroidManifest.xml';

/** What keeps the app going behind other apps. */
export class Service {
  /** What its notification says; null while it doesn't run. */
  notice: string | null = null;
  /** Whether Android lets the app listen behind other apps. */
  mayListen = false;

  constructor(
    private readonly system: System,
    private readonly permissions: Permissions,
  ) {}

  modules(): ExpoModules {
    return {
      RecordingService: {
        start: async (title: string, text: string) => {
          const { system } = this;
          if (system.state !== 'active' && !this.notice)
            throw system.error('ERR_UNEXPECTED', 'Not allowed to start service: app is in background');
          this.notice = `${title} ${text}`;
          this.mayListen = (await this.permissions.get(MICROPHONE)).granted;
          if (!system.hasTask) system.call('AppRegistry', 'startHeadlessTask', 1, 'KeepTimers', {});
          system.hasTask = true;
        },
        stop: async () => {
          this.end();
          this.system.hasTask = false;
        },
      },
    };
  }

  /** The app is taken off the list of recent ones. It hears nothing of a service that ends with this. */
  outliveActivity() {
    if (readFileSync(MANIFEST, 'utf8').includes('android:stopWithTask="true"')) this.end();
  }

  private end() {
    this.notice = null;
    this.mayListen = false;
  }
}
