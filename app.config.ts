import 'tsx/cjs';
import type { ExpoConfig } from 'expo/config';
import { color } from './src/ui/tokens';

// The browser version sets VELMORA_HK_ORIGIN: whatever serves it then stands in for all of the maker's hosts.
const here = process.env.VELMORA_HK_ORIGIN;
const siteAt = (app: string, landing: string) => ({
  app: here ?? app,
  landing: here ?? landing,
  list: `${here ?? landing}/servers.json`,
});
const sites = {
  hk: siteAt('https://hk.velmora.example', 'https://www.velmora.example'),
  cn: siteAt('https://cn.velmora.example', 'https://www.cn.velmora.example'),
};

/** The fonts of the icons, by the names under which they are asked for, so that they show with the first screen. */
const icons = Object.entries({ ionicons: 'Ionicons', 'material-community': 'MaterialCommunityIcons' }).map(
  ([fontFamily, file]) => {
    const path = `@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/${file}.ttf`;
    return { fontFamily, fontDefinitions: [{ path, weight: 400 }] };
  },
);

const config: ExpoConfig = {
  name: 'Velmora',
  slug: 'velmora',
  version: '1.0.0',
  scheme: 'velmora',
  orientation: 'default',
  userInterfaceStyle: 'light',
  icon: './assets/images/velmora-mark.png',
  backgroundColor: color.bg,
  primaryColor: color.brand,
  android: {
    package: 'com.velmora.app',
    adaptiveIcon: {
      foregroundImage: './assets/images/icon-foreground.png',
      // Phones that give all icons the colours of the wallpaper take only its shape.
      monochromeImage: './assets/images/icon-foreground.png',
      backgroundColor: color.brand,
    },
    allowBackup: false,
    googleServicesFile: process.env.VELMORA_GOOGLE_SERVICES_FILE,
    permissions: [
      // Lists wireless earphones among a call's outputs.
      'android.permission.BLUETOOTH_CONNECT',
      'android.permission.POST_NOTIFICATIONS',
      'android.permission.RECORD_AUDIO',
      'android.permission.VIBRATE',
    ],
    blockedPermissions: ['android.permission.SYSTEM_ALERT_WINDOW'],
  },
  web: { bundler: 'metro', output: 'single', favicon: './assets/images/velmora-mark.png' },
  plugins: [
    ['./scripts/android-accent.js', color.brand],
    './scripts/android-open-screens.js',
    './scripts/android-network.js',
    './scripts/android-pdf.js',
    ['./scripts/android-storage.js', 100],
    ['expo-font', { android: { fonts: icons } }],
    'expo-router',
    'expo-secure-store',
    'expo-localization',
    ['@livekit/react-native-expo-plugin', { android: { audioType: 'communication' } }],
    [
      'expo-notifications',
      { icon: './assets/images/notification-icon.png', color: color.brand, defaultChannel: 'default' },
    ],
    ['expo-splash-screen', { image: './assets/images/velmora-mark.png', imageWidth: 120, backgroundColor: '#FFFFFF' }],
  ],
  experiments: { typedRoutes: true, reactCompiler: true },
  extra: {
    sites,
    apiBaseUrl: process.env.VELMORA_API_BASE_URL ?? '',
    androidPush: process.env.VELMORA_ANDROID_PUSH ?? '',
  },
};

export default config;
