import { Dimensions } from 'react-native';
import { device } from '@/platform/device';

const TABLET_SIDE = 600;

/** What a report tells of the device: its kind, never which one it is. */
export function deviceFacts() {
  const { width, height } = Dimensions.get('screen');
  return {
    platform: 'android',
    osName: 'Android',
    osVersion: device.osRelease ?? device.apiLevel,
    deviceClass: Math.min(width, height) >= TABLET_SIDE ? 'Android tablet' : 'Android phone',
    brand: device.brand?.toLowerCase() ?? null,
  };
}

export type DeviceFacts = ReturnType<typeof deviceFacts>;
