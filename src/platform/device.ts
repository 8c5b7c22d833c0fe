import * as Application from 'expo-application';
import * as Device from 'expo-device';
import { getCalendars, getLocales } from 'expo-localization';
import { Platform } from 'react-native';
import { onAppActivity } from './app-state';

/** Facts about this device and this installation; only the languages and the time zone change while the app runs. */
export const device = {
  appVersion: Application.nativeApplicationVersion,
  buildNumber: Application.nativeBuildVersion,
  /** Tells this build from every other one, also of the same version: by when it was installed. */
  build: async (): Promise<string> => String((await Application.getLastUpdateTimeAsync()).getTime()),
  apiLevel: String(Platform.Version),
  osRelease: Device.osVersion,
  brand: Device.brand,
  /** Preferred languages as BCP 47 tags, the first one preferred most. */
  languageTags: (): string[] => getLocales().map((locale) => locale.languageTag),
  /** Calls the listener when they may have changed: that is done in the system's settings, with the app behind them. */
  onLanguageTags: (listener: () => void): (() => void) =>
    onAppActivity((activity) => activity === 'active' && listener()),
  regionCode: (): string | null => getLocales()[0]?.regionCode ?? null,
  timeZone: (): string | null => getCalendars()[0]?.timeZone ?? null,
};
