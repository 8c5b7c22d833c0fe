import * as SplashScreen from 'expo-splash-screen';

/** Keeps the start picture until `hideSplash`; failures only mean that it is already gone. */
export const keepSplash = () => void SplashScreen.preventAutoHideAsync().catch(() => {});
export const hideSplash = () => void SplashScreen.hideAsync().catch(() => {});
