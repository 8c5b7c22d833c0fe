import { version as reanimated } from 'react-native-reanimated/package.json';
import { version as worklets } from 'react-native-worklets/package.json';
import type { Part, System } from './system';

const halfOf = (): Part =>
  new Proxy<Part>(
    { getStaticFeatureFlag: () => false },
    {
      get(known, key) {
        if (key in known || typeof key === 'symbol' || key === 'then') return known[String(key)];
        known[key] = () => (/^(create|get)/.test(key) ? {} : undefined);
        return known[key];
      },
    },
  );

/** The animation libraries, whose native halves do nothing: all runs on the one thread there is. */
export function installAnimations({ world }: System) {
  Object.assign(world, {
    jest: {}, // Lets them do without those halves.
    _WORKLETS_VERSION_CPP: worklets,
    _REANIMATED_VERSION_CPP: reanimated,
    __RUNTIME_KIND: 1,
    _WORKLETS_BUNDLE_MODE_ENABLED: false,
    __workletsModuleProxy: halfOf(),
    __reanimatedModuleProxy: halfOf(),
  });
}
