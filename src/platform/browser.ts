import * as WebBrowser from 'expo-web-browser';
import { Linking } from 'react-native';

/** Opens a page inside the app; settles when the browser returns and says how it was closed. */
export const openInAppBrowser = (url: string) => WebBrowser.openBrowserAsync(url);

/** Hands an address to whatever the system has for it. */
export const openExternal = (url: string): Promise<unknown> => Linking.openURL(url);

/** Opens the app's page of the system's settings, where there is one. */
export const openSystemSettings = (): Promise<void> => Linking.openSettings().catch(() => {});
