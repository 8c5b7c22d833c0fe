import { setTimeout as wait } from 'node:timers/promises';
import type { Script } from 'node:vm';
import { moduleWith } from './bundle';
import { Person } from './person';
import { Animations, installWorklets } from './system/animations';
import { deviceModules } from './system/device';
import { installEngine } from './system/engine';
import { installExpo } from './system/expo';
import { Files } from './system/files';
import { letViewsSpeak } from './system/first-words';
import { Media } from './system/media';
import { installModules } from './system/modules';
import { Network } from './system/network';
import { Notifications } from './system/notifications';
import { Permissions } from './system/permissions';
import { Sound } from './system/sound';
import { secureStore } from './system/storage';
import { type Device, System } from './system/system';
import { videoModules } from './system/video';
import { Views } from './system/views';

/** A phone on which the app can be started, and which knows what its person sees and does. */
export class Phone {
  readonly system: System;
  readonly views: Views;
  readonly person: Person;
  readonly files: Files;
  readonly sound: Sound;
  readonly notifications: Notifications;
  readonly permissions: Permissions;
  readonly network: Network;
  private readonly media: Media;

  constructor(device: Device) {
    const system = new System(device);
    const permissions = new Permissions(system);
    this.system = system;
    this.permissions = permissions;
    installEngine(system);
    this.views = new Views(system);
    this.person = new Person(system, this.views);
    this.network = new Network(system);
    letViewsSpeak(this.views, this.network);
    this.files = new Files(system, this.network);
    this.sound = new Sound(system, permissions);
    this.notifications = new Notifications(system, permissions);
    this.media = new Media(system);
    installModules(system, {
      ...this,
      media: this.media,
      network: this.network,
      animations: new Animations(system),
    });
    installExpo(system, {
      ...deviceModules(system, permissions),
      ...secureStore(system),
      ...this.files.modules(permissions),
      ...this.sound.modules(),
      ...this.notifications.modules(),
      ...videoModules(system),
      Dialogs: { dismiss: async () => this.views.leaveAlert() },
      ExpoFetchModule: this.network.fetchModule(),
    });
    installWorklets(system);
  }

  start(app: Script) {
    app.runInContext(this.system.world);
    this.open();
  }

  /** Its person takes the app off the list of recent ones while its service runs, which alone keeps the process. */
  clearRecents() {
    const { system, views, sound } = this;
    if (!sound.service.notice) throw new Error('Nothing keeps the app going');
    system.go('background');
    sound.service.outliveActivity();
    (system.world.RN$stopSurface as (root: number) => void)(views.root);
    views.root += 10;
  }

  /** The app gets a new window, in the same process, perhaps by a link. */
  reopen(link?: string) {
    this.system.device.link = link;
    this.system.go('active');
    this.open();
  }

  private open() {
    const { root: rootTag } = this.views;
    this.system.call('AppRegistry', 'runApplication', 'main', { rootTag, initialProps: {}, fabric: true });
  }

  /** What a module of the app exports, found by a piece of its code. */
  module<T>(code: string): T {
    return (this.system.world.__r as (id: number) => T)(moduleWith(code));
  }

  /** Waits until the app has all that it has asked for, and shows it. */
  async rests() {
    for (let quiet = 0; quiet < 4; quiet++) {
      await wait(25);
      if (this.network.waiting) quiet = 0;
    }
  }

  end() {
    this.system.end();
    this.network.end();
    this.files.end();
    this.media.end();
  }
}
