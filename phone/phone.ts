import type { Script } from 'node:vm';
import { getConfig } from 'expo/config';
import { installAnimations } from './system/animations';
import { installEngine } from './system/engine';
import { installExpo } from './system/expo';
import { installModules } from './system/modules';
import { Network } from './system/network';
import { type Device, System } from './system/system';
import { Views } from './system/views';

const manifest = JSON.stringify(getConfig(process.cwd(), { skipSDKVersionRequirement: true }).exp);

/** A phone on which the app can be started, and which knows what its person sees and does. */
export class Phone {
  readonly system: System;
  readonly views: Views;
  private readonly network: Network;

  constructor(device: Device) {
    this.system = new System(device);
    installEngine(this.system);
    this.views = new Views(this.system);
    this.network = new Network(this.system);
    installModules(this.system, this.views, this.network);
    installExpo(this.system, this.network, manifest);
    installAnimations(this.system);
  }

  start(app: Script) {
    app.runInContext(this.system.world);
    this.system.callable.AppRegistry!().runApplication!('main', { rootTag: 11, initialProps: {}, fabric: true });
  }

  end() {
    this.system.end();
    this.network.end();
  }

  /** All texts that show. */
  reads(): string[] {
    const texts: string[] = [];
    this.views.wayTo(({ props }) => {
      if (typeof props?.text === 'string') texts.push(props.text);
      return false;
    });
    return texts;
  }
}
